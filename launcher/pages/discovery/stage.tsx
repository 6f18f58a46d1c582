/*
 * Draws a game's art sharp in the middle, over a blurred backdrop and a filtered continuation of
 * the same image. The measured shape of the sharp image drives the layout through a CSS variable
 * and data attributes.
 */
import type { CSSProperties } from 'react';
import type { BandArt } from '#launcher/kit/art/art-band.tsx';
import { HOUSE_BANNER_RATIO } from '#launcher/kit/art/art-band.tsx';
import { BlurredArt, FilteredCopy } from '#launcher/kit/art/blurred-art.tsx';
import { useMeasuredArt } from '#launcher/kit/art/use-measured-art.ts';
import styles from './stage.module.css';

const HOUSE_BANNER_TOLERANCE = 0.05;

/** The game's art across the top, continued to both edges. It shows once its shape is known. */
export function Stage({ src, ratio: expected, onFailed }: BandArt & { onFailed: () => void }) {
  const { measured, frame } = useMeasuredArt(onFailed);
  // The expected ratio stands in until the image is measured. A ratio within 0.05 of the house
  // banner's sets the attribute for it; otherwise undefined leaves that attribute out.
  const ratio = measured ?? expected;
  return (
    <div
      className={styles.art}
      data-stage={measured ? 'ready' : 'loading'}
      data-house-banner={Math.abs(ratio - HOUSE_BANNER_RATIO) <= HOUSE_BANNER_TOLERANCE || undefined}
      style={{ '--ratio': ratio } as CSSProperties}
      aria-hidden
    >
      <BlurredArt src={src} className={styles.ambient} />
      <div className={styles.stage}>
        <div className={styles.continuation}>
          <FilteredCopy key={src} src={src} isContinued />
        </div>
        <img src={src} draggable={false} {...frame} alt="" className={styles.frame} />
      </div>
    </div>
  );
}
