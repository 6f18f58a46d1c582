/*
 * Holds the text pieces of the news page: small print, dots, badges, entry lists and paragraphs.
 * Entries, paragraphs and game names pass through Hl, which reads the query from the news env, so
 * search hits are marked without handing the query down. NewMark likewise takes the last visit
 * from the env.
 */
import type { ReactNode } from 'react';
import { ChangeBadge } from '#launcher/features/release-notes/change-badge.tsx';
import { keyed } from '#launcher/kit/lists/keyed.ts';
import { useT } from '#launcher/kit/text.ts';
import type { ReleaseNote } from '#shared/app/content.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { textKey } from '#shared/text-key.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { isUnseenGame, isUnseenItem } from '../feed/last-visit.ts';
import { SEPARATOR } from '../feed/notes.ts';
import { splitMatches } from '../feed/search.ts';
import { mark } from '../fit/marks.ts';
import { useNewsEnv } from './env.ts';
import styles from './text.module.css';

/** The parts that aren't empty, with dots between them. */
export const dotted = (...parts: (string | false | null | undefined)[]): string =>
  parts.filter(Boolean).join(SEPARATOR);

/** The text with the search's hits marked. */
export function Hl({ text }: { text: string }) {
  // Hits are keyed by their position, so a word found twice still has two distinct keys. Plain
  // strings need none.
  return splitMatches(text, useNewsEnv().q).map((part) =>
    part.hit ? (
      <mark key={part.at} className={styles.hit}>
        {part.text}
      </mark>
    ) : (
      part.text
    ),
  );
}

export type Tone = 'off' | 'ok' | 'warn' | 'new';

export const Dot = ({ tone }: { tone: Tone }) => <i className={styles.dot} data-tone={tone} />;

/** A line of small print. */
export const Meta = ({ tone, children }: { tone?: Tone; children: ReactNode }) => (
  <span className={styles.meta}>
    {tone && <Dot tone={tone} />}
    {children}
  </span>
);

export const Count = ({ children }: { children?: ReactNode }) => (
  <span className={styles.count}>{children}</span>
);

/** A dot, if this came after the last visit. */
export function NewMark({ of }: { of: NewsFeedItem | CatalogGame }) {
  const t = useT();
  const { baseline } = useNewsEnv();
  // The kind field tells a feed item from a catalogue game. A field of that name on CatalogGame
  // would send games to the wrong check.
  if (!('kind' in of ? isUnseenItem(of, baseline) : isUnseenGame(of, baseline))) return null;
  const label = t('New since your last visit');
  return <i className={styles.dot} data-tone="new" role="img" aria-label={label} title={label} />;
}

/**
 * Keys and not finished texts, as useT can only be called while rendering; Badge translates them.
 */
const BADGES = {
  feature: { label: textKey('New'), hint: textKey('Something you can use on stream') },
  improvement: { label: textKey('Improved'), hint: textKey('Works better than before') },
  fix: { label: textKey('Fixed'), hint: textKey("A problem that's gone") },
};

function Badge({ type }: Pick<ReleaseNote, 'type'>) {
  const t = useT();
  // A type without a badge of its own is shown as "feature". Object.hasOwn looks at the table's
  // own keys only, so an inherited name such as "toString" doesn't match.
  const known = Object.hasOwn(BADGES, type) ? type : 'feature';
  return (
    <ChangeBadge type={known} hint={t(BADGES[known].hint)}>
      {t(BADGES[known].label)}
    </ChangeBadge>
  );
}

interface EntriesProps {
  entries: readonly ReleaseNote[];
  /** Renders no more than these, for a list that is cut anyway. */
  limit?: number;
  className?: string;
}

/**
 * data-total counts all entries, even those that limit leaves out: 12 entries with a limit of 8
 * give 8 items and a total of 12. Without a limit, slice takes the whole list.
 */
export const Entries = ({ entries, limit, className }: EntriesProps) => (
  <ul className={cx(styles.entries, className)} {...mark('entries')} data-total={entries.length}>
    {keyed(entries.slice(0, limit), ({ text }) => text).map(({ key, item }) => (
      <li key={key}>
        <Badge type={item.type} />
        <span>
          <Hl text={item.text} />
        </span>
      </li>
    ))}
  </ul>
);

/**
 * Keys are made from the texts and not from their positions, and an empty list renders nothing.
 */
export const Paragraphs = ({ texts }: { texts: readonly string[] }) =>
  keyed(texts, (text) => text).map(({ key, item }) => (
    <p key={key}>
      <Hl text={item} />
    </p>
  ));
