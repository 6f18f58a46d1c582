import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './color-pick.module.css';

interface ColorPickProps {
  /** Its name for screen readers, and its tooltip. */
  label: string;
  /** "#rrggbb" in either case. */
  value: string;
  /** Gets lower case, at every move in the system's picker. */
  onChange: (color: string) => void;
  /** Stands beside the swatch. */
  text?: ReactNode;
  /** Nothing but a small swatch. */
  compact?: boolean;
  disabled?: boolean;
}

/** A swatch that opens the system's colour picker. */
export const ColorPick = ({ label, value, onChange, text, compact, disabled }: ColorPickProps) => (
  <span
    className={cx(styles.pick, compact && styles.compact)}
    title={label}
    aria-disabled={disabled || undefined}
  >
    <span className={styles.swatch} style={{ background: value }} />
    {!compact && text && <span className={styles.text}>{text}</span>}
    <input
      type="color"
      aria-label={label}
      value={value.toLowerCase()}
      disabled={disabled}
      onChange={(event) => onChange(event.target.value)}
    />
  </span>
);
