import type { ReactNode } from 'react';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { cx } from '#shared/cx.ts';
import styles from './rows.module.css';

interface StatusRowProps {
  icon: QsIconName;
  label: string;
  detail?: string;
  verdict: string;
  /** "open": nobody can tell yet. */
  tone: 'ok' | 'warn' | 'open';
}

/** A list on a surface of its own; the class is for rows that aren't a `StatusRow`. */
export const CardRows = ({ className, children }: { className?: string; children: ReactNode }) => (
  <ul className={cx(styles.rows, className)}>{children}</ul>
);

export const StatusRow = ({ icon, label, detail, verdict, tone }: StatusRowProps) => (
  <li>
    <QsIcon name={icon} />
    <span className={styles.label}>
      <b>{label}</b>
      {detail && <small>{detail}</small>}
    </span>
    <span className={cx(styles.verdict, styles[tone])}>{verdict}</span>
  </li>
);
