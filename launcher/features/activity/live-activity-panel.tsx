import type { ComponentType } from 'react';
import { memo, useDeferredValue, useMemo } from 'react';
import { useObservable } from '#launcher/kit/observable.ts';
import { useT } from '#launcher/kit/text.ts';
import type { ActivityEntry } from './activity-list.ts';
import { activity, NO_ACTIVITY } from './collector.ts';
import styles from './live-activity-panel.module.css';

const SHOWN_ENTRIES = 20;
/** Faster than anybody reads, and a flood costs a few layouts a second in place of one for each gift. */
const RENDER_GAP_MS = 200;
/** Beside a game: as often as the numbers of the stream. */
const RESTING_GAP_MS = 1000;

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

/** Tells of a lone entry at once, and of those that follow it closely together. */
function subscribePaced(listener: () => void): () => void {
  let pause: ReturnType<typeof setTimeout> | undefined;
  let hasNews = false;
  function tell(): void {
    hasNews = pause !== undefined;
    if (hasNews) return;
    const gapMs = document.hasFocus() ? RENDER_GAP_MS : RESTING_GAP_MS;
    pause = setTimeout(() => {
      pause = undefined;
      if (hasNews) tell();
    }, gapMs);
    listener();
  }
  const unsubscribe = activity.subscribe(tell);
  return () => {
    unsubscribe();
    clearTimeout(pause);
  };
}

/** The newest entries. While hidden it is always the same empty list, so new entries render nothing. */
function useLiveActivity(visible: boolean): readonly ActivityEntry[] {
  const get = visible ? activity.get : () => NO_ACTIVITY;
  const entries = useObservable({ subscribe: subscribePaced, get });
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
  // A click goes before the rows.
  const entries = useDeferredValue(useLiveActivity(visible));
  return useMemo(() => <View entries={entries} timeFormat={timeFormat} />, [View, entries, timeFormat]);
});
