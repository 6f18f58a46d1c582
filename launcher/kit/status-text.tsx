import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { PillTone } from './pill.tsx';
import styles from './status-text.module.css';

interface Props {
  tone: Exclude<PillTone, 'bad'>;
  /** Takes the dot's place; null for none. */
  mark?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A state in a word or two, for a row in which a `Pill` would be too heavy. */
export const StatusText = ({ tone, mark = <i />, className, children }: Props) => (
  <span className={cx(styles.status, className)} data-tone={tone}>
    {mark}
    {children}
  </span>
);
