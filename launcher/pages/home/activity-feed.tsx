/*
 * Lists the entries of the shared activity observable, in the order it holds them, and renders
 * again when it changes. With no entries it shows a hint instead, worded by whether the user is
 * live.
 */
import { activity } from '#launcher/features/activity/collector.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import styles from './home.module.css';

export function ActivityFeed({ isLive }: { isLive: boolean }) {
  const t = useT();
  const entries = useObservable(activity);
  const locale = useLocale();
  return (
    <section className={styles.feed}>
      <h2>{t('Activity')}</h2>
      {entries.length ? (
        <ul>
          {entries.map(({ label, timestamp, rowKey }) => {
            // Told by the English start of the label, so rewording those labels where they are
            // made would turn a problem into an ordinary gift row here.
            const problem = label.startsWith('Mod rejected') || label.startsWith('Failed to send');
            // undefined leaves the attribute out. With false, React would write
            // data-problem="false", which a plain [data-problem] selector still matches.
            return (
              <li key={rowKey} data-problem={problem || undefined}>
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
