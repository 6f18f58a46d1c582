/*
 * Places three groups of saving samples in a column each: editors that write webhooks, status
 * displays with no write behind them, and buttons that add or remove games.
 */
import { AddSamples } from '../saving/add-samples.tsx';
import { SavingEditors } from '../saving/editors.tsx';
import { StatusSamples } from '../saving/status-samples.tsx';
import styles from '../showcase.module.css';

/** Editors that save by themselves, against the real service. */
export default function Saving() {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <SavingEditors />
      </div>
      <div className={styles.column}>
        <StatusSamples />
      </div>
      <div className={styles.column}>
        <AddSamples />
      </div>
    </div>
  );
}
