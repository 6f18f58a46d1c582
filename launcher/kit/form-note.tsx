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
  /** Small action buttons. */
  action?: ReactNode;
  /** Interrupts a screen reader. Defaults to true except for information. */
  isUrgent?: boolean;
  /** Small print, for a narrow column. */
  compact?: boolean;
}

/** An error or a notice beside a form. */
export const FormNote = ({
  tone = 'bad',
  icon = 'info',
  title,
  children,
  action,
  isUrgent = tone !== 'info',
  compact,
}: Props) => (
  <div
    className={cx(styles.note, styles[tone], compact && styles.compact)}
    role={isUrgent ? 'alert' : 'status'}
  >
    <QsIcon name={icon} />
    <div>
      <strong>{title}</strong>
      {children && <p>{children}</p>}
      {action}
    </div>
  </div>
);
