import type { ReactNode } from 'react';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { cx } from '#shared/cx.ts';
import styles from './status-rows.module.css';

interface StatusRowProps {
  icon: QsIconName;
  label: string;
  detail?: string;
  verdict: string;
  /** "open": nobody can tell yet. */
  tone: 'ok' | 'warn' | 'open';
}

export const StatusRows = ({ children }: { children: ReactNode }) => (
  <ul className={styles.rows}>{children}</ul>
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
