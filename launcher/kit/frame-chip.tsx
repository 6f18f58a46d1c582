import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './frame-chip.module.css';
import type { QsIconName } from './icons/screen-icons.tsx';
import { QsIcon } from './icons/screen-icons.tsx';

interface Props {
  tone: 'acc' | 'warn';
  /** Defaults to a dot. */
  icon?: QsIconName;
  children: ReactNode;
}

/** The application's status, at the end of the window bar. */
export const FrameChip = ({ tone, icon, children }: Props) => (
  <span className={cx(styles.chip, styles[tone])}>
    {icon ? <QsIcon name={icon} /> : <i />}
    {children}
  </span>
);
