/*
 * Chooses the picture for the top of a page and draws it as a band. bandArt pairs the address with
 * an expected ratio, which ArtBand uses until the measured one is known. A failure is reported
 * with its address; passed back to bandArt as the failed banner, it makes the poster take over.
 */
import type { CSSProperties } from 'react';
import styles from './art-band.module.css';
import { useMeasuredArt } from './use-measured-art.ts';

export const HOUSE_BANNER_RATIO = 1536 / 600;
const POSTER_RATIO = 4 / 5;

interface Pictures {
  bannerUrl?: string | null;
  posterUrl?: string | null;
}
export interface BandArt {
  src: string;
  ratio: number;
}

/** The picture across the top: the banner, or the poster where there is none that loads. */
export function bandArt(
  { bannerUrl, posterUrl }: Pictures,
  failedBannerUrl: string | undefined,
): BandArt | null {
  // The address is compared instead of a mere flag, so a different banner gets its own try after
  // an earlier one failed.
  if (bannerUrl && bannerUrl !== failedBannerUrl) return { src: bannerUrl, ratio: HOUSE_BANNER_RATIO };
  return posterUrl ? { src: posterUrl, ratio: POSTER_RATIO } : null;
}

interface Props extends BandArt {
  onFailed: (src: string) => void;
}

/** The game's own colours, behind the page. */
export function ArtBand({ src, ratio, onFailed }: Props) {
  const { measured, frame } = useMeasuredArt(() => onFailed(src));
  // All four images share one address, but only the middle one carries the props from the
  // measuring hook.
  const picture = { src, draggable: false };
  return (
    <div
      className={styles.band}
      data-stage={measured ? 'ready' : 'loading'}
      style={{ '--ratio': measured ?? ratio } as CSSProperties}
      aria-hidden
    >
      <img {...picture} alt="" className={styles.ambient} />
      <div className={styles.stage}>
        <img {...picture} alt="" className={styles.side} />
        <img {...picture} {...frame} alt="" className={styles.frame} />
        <img {...picture} alt="" className={styles.side} />
      </div>
    </div>
  );
}
