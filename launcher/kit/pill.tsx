import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './pill.module.css';

export type PillTone = 'ok' | 'warn' | 'busy' | 'bad' | 'live' | 'off';

/** A state in a word or two, with its dot. */
export function Pill({ tone, children }: { tone: PillTone; children: ReactNode }) {
  return <span className={cx(styles.pill, styles[tone])}>{children}</span>;
}
