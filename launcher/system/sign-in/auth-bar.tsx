import type { ReactNode } from 'react';
import { useLiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { QsBrand } from '../screens/frame/brand.tsx';
import { LiveChip } from '../screens/frame/live-chip.tsx';
import styles from './auth-bar.module.css';
import { LanguagePicker } from './language/language-picker.tsx';

/** The window's title bar while nobody is signed in. */
export const AuthBar = ({ version, updateChip }: { version: string | null; updateChip: ReactNode }) => (
  <header className={styles.bar}>
    <QsBrand version={version} />
    <div>
      <LiveChip live={useLiveSnapshot()} />
      {updateChip}
      <LanguagePicker />
    </div>
  </header>
);
