import type { ComponentType } from 'react';
import { memo, useDeferredValue, useMemo } from 'react';
import { useObservable } from '#launcher/kit/observable.ts';
import { useT } from '#launcher/kit/text.ts';
import type { ActivityEntry } from './activity-list.ts';
import { activity, NO_ACTIVITY } from './collector.ts';
import styles from './live-activity-panel.module.css';

const SHOWN_ENTRIES = 20;

const TRIGGER_ICONS: ReadonlyMap<string, string> = new Map([
  ['follower', '👥'],
  ['gift', '🎁'],
  ['share', '🔗'],
  ['like', '❤️'],
  ['chat_command', '💬'],
  ['chat', '💬'],
  ['subscribe', '⭐'],
]);

export interface ActivityViewProps {
  entries: readonly ActivityEntry[];
  timeFormat: Intl.DateTimeFormat;
}

/** The newest entries. While hidden it is always the same empty list, so new entries render nothing. */
export function useLiveActivity(visible = true): readonly ActivityEntry[] {
  const get = visible ? activity.get : () => NO_ACTIVITY;
  const entries = useObservable({ subscribe: activity.subscribe, get });
  return useMemo(() => (entries.length ? entries.slice(0, SHOWN_ENTRIES) : NO_ACTIVITY), [entries]);
}

function PlainList({ entries, timeFormat }: ActivityViewProps) {
  const t = useT();
  if (!entries.length) return null;
  return (
    <section className={styles.panel}>
      <h3>{t('Live Activity')}</h3>
      <ul>
        {entries.map(({ rowKey, trigger, label, timestamp }) => (
          <li key={rowKey}>
            <span aria-hidden>{TRIGGER_ICONS.get(trigger)}</span>
            <span className="ellipsis" title={label}>
              {label}
            </span>
            <time>{timeFormat.format(timestamp)}</time>
          </li>
        ))}
      </ul>
    </section>
  );
}

interface Props {
  visible: boolean;
  timeFormat: Intl.DateTimeFormat;
  view?: ComponentType<ActivityViewProps>;
}

export const LiveActivityPanel = memo(function LiveActivityPanel(props: Props) {
  const { visible, timeFormat, view: View = PlainList } = props;
  // Each entry is a push of its own: rendering the rows for every one of a burst would block the window.
  const entries = useDeferredValue(useLiveActivity(visible));
  return useMemo(() => <View entries={entries} timeFormat={timeFormat} />, [View, entries, timeFormat]);
});
