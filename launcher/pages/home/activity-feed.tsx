import { useState } from 'react';
import { usePush } from '#launcher/data/use-push.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import styles from './home.module.css';

const FEED_LENGTH = 100;

/** The newest line first; a combo stays one line whose count grows. */
function useActivityFeed(): LiveEventLogEntry[] {
  const [entries, setEntries] = useState<LiveEventLogEntry[]>([]);
  usePush('onLiveEventLog', (entry) =>
    setEntries((present) => {
      const others = entry.coalesceKey
        ? present.filter(({ coalesceKey }) => coalesceKey !== entry.coalesceKey)
        : present;
      return [entry, ...others].slice(0, FEED_LENGTH);
    }),
  );
  return entries;
}

export function ActivityFeed({ isLive }: { isLive: boolean }) {
  const t = useT();
  const entries = useActivityFeed();
  const locale = useLocale();
  return (
    <section className={styles.feed}>
      <h2>{t('Activity')}</h2>
      {entries.length ? (
        <ul>
          {entries.map(({ label, timestamp, coalesceKey }, index) => {
            const problem = label.startsWith('Mod rejected') || label.startsWith('Failed to send');
            return (
              <li
                key={coalesceKey ?? `${timestamp}-${entries.length - index}`}
                data-problem={problem || undefined}
              >
                <QlIcon name={problem ? 'alert' : 'gift'} />
                <span title={label}>{label}</span>
                <time>{clockTime(new Date(timestamp), locale)}</time>
              </li>
            );
          })}
        </ul>
      ) : (
        <EmptyState
          icon={<QlIcon name="gift" />}
          title={isLive ? t('Waiting for your audience') : t('Nothing has happened yet')}
        >
          {isLive
            ? t('Every gift shows up here, with what it did in the game.')
            : t('Go live, and every gift shows up here with what it did in the game.')}
        </EmptyState>
      )}
    </section>
  );
}
