import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './frame-chip.module.css';
import type { QsIconName } from './icons/screen-icons.tsx';
import { QsIcon } from './icons/screen-icons.tsx';

interface Props {
  tone: 'acc' | 'warn';
  /** A dot, unless it is given. */
  icon?: QsIconName;
  children: ReactNode;
}

/** The state in which the application is, at the end of its bar. */
export const FrameChip = ({ tone, icon, children }: Props) => (
  <span className={cx(styles.chip, styles[tone])}>
    {icon ? <QsIcon name={icon} /> : <i />}
    {children}
  </span>
);
