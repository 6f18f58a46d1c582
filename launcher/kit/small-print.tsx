import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { Glyph } from './icons/drawing.tsx';
import * as shapes from './icons/shapes.ts';
import styles from './small-print.module.css';

export interface SmallPrintProps {
  id?: string;
  /** 15 px; by default the tone's. */
  icon?: ReactNode;
  /** "bad" is announced. */
  tone?: 'warn' | 'bad';
  className?: string;
  children: ReactNode;
}

/** A line of small print with its icon. */
export const SmallPrint = ({ id, tone, icon, className, children }: SmallPrintProps) => (
  <p
    id={id}
    className={cx(styles.note, tone && styles[tone], className)}
    role={tone === 'bad' ? 'alert' : undefined}
  >
    {icon ?? <Glyph drawing={tone ? shapes.alertCircle : shapes.info} size={15} />}
    <span>{children}</span>
  </p>
);
