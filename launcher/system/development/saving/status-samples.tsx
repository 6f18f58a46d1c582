/*
 * Renders `SaveStatus` in each of four states for each of three sets of props, twelve samples in
 * all. No write stands behind them, and the retry handlers do nothing.
 */
import type { ComponentProps } from 'react';
import { Card } from '#launcher/kit/card.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import styles from '../showcase.module.css';

const STATES = ['idle', 'saving', 'saved', 'error'] as const;
/**
 * `status` is left out of the type because the loop supplies it; the props are spread after it and
 * would otherwise replace it.
 */
const VARIANTS: Record<string, Omit<ComponentProps<typeof SaveStatus>, 'status'>> = {
  'As it comes': { onRetry() {} },
  'Own words, silent while idle': { words: { idle: null, saved: 'Saved', error: 'Save failed' } },
  Chip: { look: 'chip', words: { saved: 'Saved', error: "Couldn't save" }, onRetry() {} },
};

export const StatusSamples = () => (
  <Card title="Save status">
    <div className={styles.stack}>
      {Object.entries(VARIANTS).map(([name, props]) => (
        <div key={name} className={styles.rows}>
          <span className={styles.small}>{name}</span>
          <div className={styles.wrap}>
            {STATES.map((status) => (
              <SaveStatus key={status} status={status} {...props} />
            ))}
          </div>
        </div>
      ))}
    </div>
  </Card>
);
