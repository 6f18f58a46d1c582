import { memo, useMemo, useRef } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { onAir } from '#launcher/kit/icons/shapes.ts';
import { useWholeRows } from '#launcher/kit/lists/use-whole-rows.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { ActivityEntry } from './activity-list.ts';
import { useEntryParts } from './entry-parts.tsx';
import styles from './feed.module.css';
import type { ActivityViewProps } from './live-activity-panel.tsx';

export function useFeedTimeFormat(): Intl.DateTimeFormat {
  const locale = useLocale();
  return useMemo(() => new Intl.DateTimeFormat(locale, { hour: 'numeric', minute: '2-digit' }), [locale]);
}

interface RowProps {
  entry: ActivityEntry;
  timeFormat: Intl.DateTimeFormat;
}

const FeedRow = memo(function FeedRow({ entry, timeFormat }: RowProps) {
  const { token, text, who, fired } = useEntryParts(entry);
  return (
    <li className={cx(styles.row, !fired && styles.bare)}>
      {token}
      <span className={styles.who} title={text}>
        {who}
      </span>
      {fired && <span className={styles.outcome}>{fired}</span>}
      <time>{timeFormat.format(entry.timestamp)}</time>
    </li>
  );
});

function FeedList({ entries, timeFormat }: ActivityViewProps) {
  const t = useT();
  const wrapper = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLOListElement>(null);
  useWholeRows(wrapper, list);
  return (
    <div ref={wrapper} className={styles.feed}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and has nothing else to focus. */}
      <ol ref={list} aria-label={t('Activity')} tabIndex={0}>
        {entries.map((entry) => (
          <FeedRow key={entry.rowKey} entry={entry} timeFormat={timeFormat} />
        ))}
      </ol>
    </div>
  );
}

/** Fills what is left of a flex column. */
export function ActivityFeed(props: ActivityViewProps) {
  const t = useT();
  if (props.entries.length) return <FeedList {...props} />;
  return (
    <div className={styles.waiting}>
      <Glyph drawing={onAir} size={24} />
      <b>{t('Waiting for the first gift…')}</b>
      <p>{t('Gifts, likes and follows land here, newest first.')}</p>
    </div>
  );
}

function LatestLine({ entry, timeFormat }: RowProps) {
  const { token, who, fired } = useEntryParts(entry);
  return (
    <p className={styles.latest}>
      {token}
      <span className={styles.who}>
        {who} {fired}
      </span>
      <time>{timeFormat.format(entry.timestamp)}</time>
    </p>
  );
}

export const LatestActivity = ({ entries: [entry], timeFormat }: ActivityViewProps) =>
  entry && <LatestLine entry={entry} timeFormat={timeFormat} />;
