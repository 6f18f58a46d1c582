/*
 * Matches text against a query regardless of case, and cuts text into parts that tell hits from
 * the rest. Queries must pass through normalizeQuery first, because `includes` folds only the
 * text: a `q` of "Fix" would find nothing. The matchers for releases and posts and splitMatches
 * all rest on `includes`, so they agree on what a hit is.
 */
import { getLocale } from '#launcher/kit/text.ts';
import type { PostItem, ReleaseItem } from './feed.ts';
import { markdownToText } from './notes.ts';

const fold = (text: string) => text.toLocaleLowerCase(getLocale());

export const normalizeQuery = (query: string): string => fold(query.trim());

/** An empty query hits nothing. */
export const includes = (text: string, q: string): boolean => q !== '' && fold(text).includes(q);

export const releaseMatches = (item: ReleaseItem, q: string, appName: string): boolean =>
  [
    item.game?.name ?? appName,
    `v${item.version}`,
    ...item.entries.map(({ text }) => text),
    markdownToText(item.body),
  ].some((text) => includes(text, q));

export const postMatches = ({ title, paragraphs }: PostItem, q: string): boolean =>
  [title, ...paragraphs].some((text) => includes(text, q));

/**
 * Keeps the given order within both groups and drops nothing. `isHit` runs twice per item, so it
 * must answer the same both times.
 */
export const matchFirst = <T>(list: readonly T[], isHit: (item: T) => boolean): T[] => [
  ...list.filter(isHit),
  ...list.filter((item) => !isHit(item)),
];

export interface MatchPart {
  text: string;
  hit: boolean;
  at: number;
}

/** For each position of the lower-case text, its character's place in the original: "İ" folds to two units. */
function originsOf(text: string): { start: number; end: number }[] {
  let start = 0;
  return [...text].flatMap((character) => {
    const origin = { start, end: start + character.length };
    start = origin.end;
    return Array.from({ length: fold(character).length }, () => origin);
  });
}

export function splitMatches(text: string, q: string): MatchPart[] {
  if (!includes(text, q)) return [{ text, hit: false, at: 0 }];
  const folded = fold(text);
  // Hits are found in the folded text but cut from the original. "Fix fix" with "fix" gives "Fix"
  // at 0, " " at 3 and "fix" at 4.
  const origins = originsOf(text);
  const parts: MatchPart[] = [];
  let at = 0;
  function cut(end: number, hit: boolean): void {
    if (end <= at) return;
    parts.push({ text: text.slice(at, end), hit, at });
    at = end;
  }
  // The check at the top rules out an empty `q`, with which this loop would never advance.
  for (let found = folded.indexOf(q); found >= 0; found = folded.indexOf(q, found + q.length)) {
    cut(origins[found]?.start ?? text.length, false);
    cut(origins[found + q.length - 1]?.end ?? text.length, true);
  }
  cut(text.length, false);
  return parts;
}
