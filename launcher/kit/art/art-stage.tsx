import type { CSSProperties } from 'react';
import { Backdrop } from '../page/backdrop.tsx';
import styles from './art-stage.module.css';
import { FilteredCopy } from './blurred-art.tsx';
import { useMeasuredArt } from './use-measured-art.ts';

export const HOUSE_BANNER_RATIO = 1536 / 600;
const HOUSE_BANNER_TOLERANCE = 0.05;
const POSTER_RATIO = 4 / 5;

interface Pictures {
  bannerUrl?: string | null;
  posterUrl?: string | null;
}
export interface StageArt {
  src: string;
  ratio: number;
}

/** The picture across the top: the banner, or the poster where there is none that loads. */
export function stageArt(
  { bannerUrl, posterUrl }: Pictures,
  failedBannerUrl: string | undefined,
): StageArt | null {
  if (bannerUrl && bannerUrl !== failedBannerUrl) return { src: bannerUrl, ratio: HOUSE_BANNER_RATIO };
  return posterUrl ? { src: posterUrl, ratio: POSTER_RATIO } : null;
}

interface Props extends StageArt {
  onFailed: (src: string) => void;
}

/**
 * A game's art across the top of a positioned page, continued to both edges, and its colours down to the foot. It shows
 * once its shape is known. The page's styles place it: see the lengths at the top of the style sheet.
 */
export function ArtStage({ src, ratio: expected, onFailed }: Props) {
  const { measured, frame } = useMeasuredArt(() => onFailed(src));
  const ratio = measured ?? expected;
  return (
    <div
      className={styles.art}
      data-stage={measured ? 'ready' : 'loading'}
      data-house-banner={Math.abs(ratio - HOUSE_BANNER_RATIO) <= HOUSE_BANNER_TOLERANCE || undefined}
      style={{ '--ratio': ratio } as CSSProperties}
      aria-hidden
    >
      <Backdrop src={src} />
      <div className={styles.stage}>
        <div className={styles.continuation}>
          <FilteredCopy key={src} src={src} isContinued />
        </div>
        <img src={src} draggable={false} {...frame} alt="" className={styles.frame} />
      </div>
    </div>
  );
}
