/*
 * Turns release notes and news posts into one list of items of the same shape, newest first and
 * cut to a fixed length. `fromRelease` and `fromPost` each map one source and give null for an
 * entry that can't be shown. `buildWhatsNew` drops those before it sorts and cuts, so a bad entry
 * takes no place from a good one.
 */
import type { ShowcaseGame } from '#launcher/data/showcase.ts';
import type { Changelog, NewsPost, ReleaseNote } from '#shared/app/content.ts';
import { isSecureAddress } from '#shared/secure-address.ts';

const SHOWN = 4;

export interface WhatsNewItem {
  id: string;
  kind: 'app' | 'game' | 'news';
  /** Empty for the application itself: its name is looked up where it is shown. */
  title: string;
  version: string | null;
  /** One line that sums it up. */
  line: string;
  thumb: string | null;
  hero: string | null;
  date: Date;
  body: string | null;
  entries: readonly ReleaseNote[];
}

/**
 * Missing or empty text becomes NaN and ends as null, just like text that can't be parsed, so the
 * sort compares real times only.
 */
function parseDate(text: string | undefined): Date | null {
  const date = new Date(text || Number.NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}

/**
 * Blank lines are skipped: '\n  Calmer seas \nand more' gives 'Calmer seas'.
 */
const firstLine = (text: string | undefined): string =>
  text
    ?.split(/\r?\n/)
    .map((line) => line.trim())
    .find(Boolean) ?? '';

function fromRelease(release: Changelog, games: readonly ShowcaseGame[]): WhatsNewItem | null {
  const { id, target = 'desktop', version, entries, body } = release;
  const date = parseDate(release.date);
  const line = firstLine(entries[0]?.text) || firstLine(body);
  const game = games.find((candidate) => candidate.id === target);
  // `desktop` is the one target that needs no game. Any other without a match is dropped, since it
  // would have no title.
  if (!date || !line || (target !== 'desktop' && !game)) return null;
  // Without an id, target and version make one, such as `cl:desktop:2.0`. The prefix keeps it
  // apart from the `news:` ids in the same list.
  return {
    id: `cl:${id || `${target}:${version}`}`,
    kind: game ? 'game' : 'app',
    title: game?.name ?? '',
    version: version || null,
    line,
    thumb: game?.poster ?? game?.icon ?? game?.banner ?? null,
    hero: game?.banner ?? game?.poster ?? null,
    date,
    body: body ?? null,
    entries,
  };
}

function fromPost({ id, title, body, imageUrl, publishedAt }: NewsPost): WhatsNewItem | null {
  const date = parseDate(publishedAt);
  // Unlike a release, a post without any text is kept, with an empty line.
  if (!date) return null;
  const picture = imageUrl && isSecureAddress(imageUrl) ? imageUrl : null;
  const look = { thumb: picture, hero: picture, version: null, entries: [] };
  return { id: `news:${id}`, kind: 'news', title, line: firstLine(body), date, body, ...look };
}

/** The newest of what was released and written. */
export function buildWhatsNew(
  news: readonly NewsPost[],
  releases: readonly Changelog[],
  games: readonly ShowcaseGame[],
): WhatsNewItem[] {
  // The sort is stable, so on equal dates releases stay ahead of posts.
  return [...releases.map((release) => fromRelease(release, games)), ...news.map(fromPost)]
    .filter((item) => item !== null)
    .sort((a, b) => b.date.getTime() - a.date.getTime())
    .slice(0, SHOWN);
}
