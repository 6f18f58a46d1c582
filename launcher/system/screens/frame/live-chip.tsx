import type { ReactNode } from 'react';
import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn } from '#launcher/data/live-snapshot.ts';
import { useElapsed } from '#launcher/kit/running-clock.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './live-chip.module.css';

/** Says above a broken application that the stream isn't broken. */
export function LiveChip({ live }: { live: LiveSnapshot }) {
  const t = useT();
  const elapsed = useElapsed(live.startedAt);
  if (!isLiveOn(live)) return null;
  return (
    <span className={styles.chip}>
      <i />
      {elapsed ? `${t('LIVE')} ${elapsed}` : t('LIVE')}
      <small>{elapsed ? t('still running') : `· ${t('still running')}`}</small>
    </span>
  );
}

export function LivePill() {
  const t = useT();
  return (
    <span className={styles.pill}>
      <i />
      {t('LIVE')}
    </span>
  );
}

export const LiveBand = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className={styles.band}>
    <LivePill />
    <p>
      <b>{title}</b>
      <span>{children}</span>
    </p>
  </div>
);
