import type { CSSProperties, SyntheticEvent } from 'react';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { retryImageOnce } from './art.tsx';
import styles from './art-band.module.css';

const BANNER_RATIO = 1536 / 600;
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
  if (bannerUrl && bannerUrl !== failedBannerUrl) return { src: bannerUrl, ratio: BANNER_RATIO };
  return posterUrl ? { src: posterUrl, ratio: POSTER_RATIO } : null;
}

interface Props extends BandArt {
  onFailed: (src: string) => void;
}

/** The game's own colours, behind the page. */
export function ArtBand({ src, ratio, onFailed }: Props) {
  const frame = useRef<HTMLImageElement>(null);
  const [measured, setMeasured] = useState<number | null>(null);

  const measure = useCallback(({ naturalWidth, naturalHeight }: HTMLImageElement) => {
    if (naturalWidth && naturalHeight) setMeasured(naturalWidth / naturalHeight);
  }, []);
  // A cached image may have loaded before `onLoad` was attached.
  useLayoutEffect(() => {
    if (frame.current?.complete) measure(frame.current);
  }, [measure]);

  function handleError({ currentTarget }: SyntheticEvent<HTMLImageElement>) {
    if (currentTarget.dataset.cbRetried) onFailed(src);
    else retryImageOnce(currentTarget);
  }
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
        <img
          {...picture}
          alt=""
          ref={frame}
          className={styles.frame}
          onLoad={({ currentTarget }) => measure(currentTarget)}
          onError={handleError}
        />
        <img {...picture} alt="" className={styles.side} />
      </div>
    </div>
  );
}
