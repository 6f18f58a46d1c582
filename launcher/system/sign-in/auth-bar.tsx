import type { ReactNode } from 'react';
import { QsBrand } from '../screens/frame/brand.tsx';
import styles from './auth-bar.module.css';
import { LanguagePicker } from './language/language-picker.tsx';

/** The window's title bar while nobody is signed in. */
export const AuthBar = ({ version, updateChip }: { version: string | null; updateChip: ReactNode }) => (
  <header className={styles.bar}>
    <QsBrand version={version} />
    <div>
      {updateChip}
      <LanguagePicker />
    </div>
  </header>
);
