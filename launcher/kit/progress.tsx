/*
 * Draws a labelled progress bar that is announced to screen readers, and switches to an
 * indeterminate look when the percentage is unknown.
 */
import type { ReactNode } from 'react';
import { useId } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './progress.module.css';

interface Props {
  label: ReactNode;
  /** Omit for an indeterminate bar. */
  percent?: number;
  detail?: ReactNode;
}

export function Progress({ label, percent, detail }: Props) {
  const id = useId();
  // Kept within 0 to 100, so 130 fills the bar and -5 empties it. `undefined` passes through,
  // which leaves out `aria-valuenow` and gives the moving part a fixed width of 30%.
  const done = percent === undefined ? undefined : Math.min(100, Math.max(0, percent));
  return (
    <div className={styles.progress}>
      <span id={id}>{label}</span>
      {detail && <small>{detail}</small>}
      <div
        role="progressbar"
        aria-labelledby={id}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={done}
        className={cx(styles.track, done === undefined && styles.unknown)}
      >
        <i style={{ width: `${done ?? 30}%` }} />
      </div>
    </div>
  );
}
