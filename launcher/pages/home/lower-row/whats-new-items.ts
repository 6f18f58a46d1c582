/*
 * Builds the news feed from the catalogue and the release notes, and words the age of an item.
 * Unlocked games with square art become "new" items, and releases of unlocked games become
 * "update" items. Each kind is sorted and cut by itself, then both are merged and cut again.
 */
import { isLocked } from '#launcher/features/catalogue/catalogue-filter.ts';
import type { ChangelogRelease } from '#launcher/features/release-notes/release.ts';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { parseDay } from '#launcher/kit/format.ts';
import type { Locale } from '#launcher/kit/text.ts';
import { daysFrom } from '#launcher/kit/time-labels.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

const PER_KIND = 12;
/**
 * Smaller than two full kinds, yet larger than one: even if twelve items of one kind are newest,
 * four places are left for the other.
 */
const FEED_ITEMS = 16;

export interface WhatsNewItem {
  key: string;
  game: CatalogGame;
  kind: 'new' | 'update';
  /** 0: the date can't be read. */
  time: number;
  version?: string;
  note?: string;
}

/**
 * Sorts in place, so pass it an array that nobody else holds.
 */
const newest = (items: WhatsNewItem[], count: number) =>
  items.sort((a, b) => b.time - a.time).slice(0, count);

/**
 * Takes the first entry with visible text, else the body's first line without its heading marks:
 * "## Faster" gives "Faster".
 */
const noteOf = ({ entries, body }: ChangelogRelease): string | undefined =>
  entries.find(({ text }) => text.trim())?.text ??
  body
    ?.trim()
    .split(/\r?\n/, 1)[0]
    ?.replace(/^#+\s*/, '');

export function whatsNewItems(
  catalogue: readonly CatalogGame[],
  releases: readonly ChangelogRelease[],
): WhatsNewItem[] {
  const games = catalogue.filter((game) => !isLocked(game));
  const added = games
    .filter(squareArt)
    .map(
      (game): WhatsNewItem => ({ key: `new-${game.id}`, game, kind: 'new', time: parseDay(game.createdAt) }),
    );
  const updates = releases.flatMap((release): WhatsNewItem[] => {
    const { id, target, version, date } = release;
    const game = games.find((candidate) => candidate.id === target);
    const key = `update-${id || `${target}-${version}`}`;
    return game ? [{ key, game, kind: 'update', time: parseDay(date), version, note: noteOf(release) }] : [];
  });
  return newest([...newest(added, PER_KIND), ...newest(updates, PER_KIND)], FEED_ITEMS);
}

/** "yesterday", "3 weeks ago", then the date. */
export function feedDay(time: number, locale: Locale, now = new Date()): string {
  if (!time) return '';
  const date = new Date(time);
  const days = daysFrom(now, date);
  const relative = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' });
  if (Math.abs(days) < 7) return relative.format(days, 'day');
  // Days are negative for the past: 17 days ago gives -17 / 7, rounded to -2, so "2 weeks ago".
  if (Math.abs(days) < 35) return relative.format(Math.round(days / 7), 'week');
  const year = date.getFullYear() === now.getFullYear() ? undefined : 'numeric';
  return date.toLocaleDateString(locale, { day: 'numeric', month: 'short', year });
}
