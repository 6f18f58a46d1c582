import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './pill.module.css';

/** A state in a word or two, with its dot. */
export function Pill({
  tone,
  children,
}: {
  tone: 'ok' | 'warn' | 'busy' | 'bad' | 'live' | 'off';
  children: ReactNode;
}) {
  return <span className={cx(styles.pill, styles[tone])}>{children}</span>;
}
