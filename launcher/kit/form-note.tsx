import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './form-note.module.css';
import type { QsIconName } from './icons/screen-icons.tsx';
import { QsIcon } from './icons/screen-icons.tsx';

interface Props {
  tone?: 'bad' | 'warn' | 'info';
  icon?: QsIconName;
  title: string;
  children?: ReactNode;
  /** Small buttons that help. */
  action?: ReactNode;
  /** Interrupts what a screen reader says; only information doesn't, unless it is said. */
  isUrgent?: boolean;
}

/** Says beside a form what went wrong, or what to know. */
export const FormNote = ({
  tone = 'bad',
  icon = 'info',
  title,
  children,
  action,
  isUrgent = tone !== 'info',
}: Props) => (
  <div className={cx(styles.note, styles[tone])} role={isUrgent ? 'alert' : 'status'}>
    <QsIcon name={icon} />
    <div>
      <strong>{title}</strong>
      {children && <p>{children}</p>}
      {action}
    </div>
  </div>
);
