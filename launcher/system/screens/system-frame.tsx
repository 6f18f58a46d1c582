/*
 * Frames a screen that stands in for the whole application: a bar with the brand and the version,
 * and the screen's content below. The version is read here, so the screens don't have to pass it.
 */
import type { ReactNode } from 'react';
import { QsIcon } from '../../kit/icons/screen-icons.tsx';
import { useAppVersionInfo } from '../app-version.ts';
import styles from './system-frame.module.css';

/** The product mark. */
export const QsMark = () => (
  <span className={styles.mark} aria-hidden>
    <QsIcon name="bolt" />
  </span>
);

/**
 * A null or empty version leaves out the small text and keeps the name.
 */
export const QsBrand = ({ version }: { version: string | null }) => (
  <div className={styles.brand}>
    <QsMark />
    <strong>Kelvori</strong>
    {version && <small>{version}</small>}
  </div>
);

/** Takes the whole window, in place of the application. */
export function SystemFrame({ chip, children }: { chip?: ReactNode; children: ReactNode }) {
  const { label } = useAppVersionInfo();
  return (
    <div className={styles.frame}>
      <header className={styles.bar}>
        <QsBrand version={label} />
        {chip}
      </header>
      <main className={styles.stage}>{children}</main>
    </div>
  );
}
