/*
 * Lays out one row of the settings and world tabs: a label with its hint, followed by whatever
 * control the caller passes.
 */
import type { ReactNode } from 'react';
import { Hint } from '../parts/lines.tsx';
import styles from './control.module.css';

export const SettingRow = ({
  label,
  hint,
  children,
}: {
  label: string;
  hint: string;
  children: ReactNode;
}) => (
  <div className={styles.row}>
    <div>
      <b>{label}</b>
      <Hint>{hint}</Hint>
    </div>
    {children}
  </div>
);
