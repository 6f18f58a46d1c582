/*
 * Shows a message beside a warning icon, with the alert role so that screen readers announce it.
 */
import type { ReactNode } from 'react';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import styles from './error-line.module.css';

export const ErrorLine = ({ tone, children }: { tone?: 'warning'; children: ReactNode }) => (
  <p className={styles.line} data-tone={tone} role="alert">
    <PopIcon name="warn" />
    {children}
  </p>
);
