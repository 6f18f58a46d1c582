import type { CSSProperties } from 'react';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { cx } from '#shared/cx.ts';
import styles from './glyph.module.css';

interface Props {
  icon: QsIconName;
  tone?: 'acc' | 'warn';
  /** Percent of a ring around the tile. */
  progress?: number;
}

/** What a screen is about, in one picture. */
export function QsGlyph({ icon, tone = 'acc', progress }: Props) {
  const filled = Math.min(100, Math.max(0, progress ?? 0));
  return (
    <span className={cx(styles.glyph, styles[tone])} aria-hidden>
      <QsIcon name={icon} />
      {progress !== undefined && (
        <svg
          className={styles.ring}
          viewBox="0 0 76 76"
          aria-hidden="true"
          style={{ '--left': 100 - filled } as CSSProperties}
        >
          <path pathLength="100" d={RING} />
          <path pathLength="100" d={RING} />
        </svg>
      )}
    </span>
  );
}

/** Clockwise from the middle of the top. */
const RING =
  'M38 1.5h15.5a21 21 0 0 1 21 21v31a21 21 0 0 1-21 21h-31a21 21 0 0 1-21-21v-31a21 21 0 0 1 21-21z';
