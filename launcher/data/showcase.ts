/*
 * Keeps a small stored copy of the game list and of one example command per game, for screens that
 * can't ask the service. `keepShowcase` watches the query cache and sorts successful results by
 * their key into the two stores; nothing here sends a request. The readers check the shape of what
 * they find, and fall back to an empty result when it is unusable.
 */
import type { Query, QueryClient } from '@tanstack/react-query';
import { readStored, readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import { isRecord } from '#shared/is-record.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { gameCommandKeys, gameKeys } from './query-keys.ts';

/** A game for the screens on which nobody is signed in, or the service is out of reach. */
export type ShowcaseGame = {
  id: string;
  name: string;
  poster: string | null;
  banner: string | null;
  icon: string | null;
};
export type CommandExample = { command: string; description: string };

const KEY = 'kvr:entry-showcase:v1';
const MAX = 24;
const EXAMPLES_KEY = 'kvr:entry-examples:v1';
const MAX_EXAMPLES = 60;
/**
 * A game without a state counts as "play" in `toShowcase`, so it passes.
 */
const PLAYABLE: readonly string[] = ['play', 'alpha', 'beta'];

const isTextOrNull = (value: unknown) => value === null || typeof value === 'string';
const safeUrl = (url: unknown): string | null =>
  typeof url === 'string' && isSecureAddress(url) ? url : null;

/**
 * A missing image must be null, not undefined. `toShowcase` writes null for that reason: JSON
 * would drop an undefined field, and the game would fail this check when read back.
 */
const isShowcaseGame = (value: unknown): value is ShowcaseGame =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  typeof value.name === 'string' &&
  [value.poster, value.banner, value.icon].every(isTextOrNull);

function toShowcase(games: readonly CatalogGame[]): ShowcaseGame[] {
  const found = new Map<string, ShowcaseGame>();
  for (const { id, name, state = 'play', posterUrl, bannerUrl, iconUrl } of games) {
    const [poster, banner, icon] = [safeUrl(posterUrl), safeUrl(bannerUrl), safeUrl(iconUrl)];
    // `found` holds accepted games only, so those passed over don't use up the 24 places.
    if (found.size === MAX) break;
    // The first game with an id wins. An icon alone isn't enough, so `showcasePoster` has a
    // picture for each game stored here.
    if (!found.has(id) && PLAYABLE.includes(state) && (poster || banner))
      found.set(id, { id, name, poster, banner, icon });
  }
  return [...found.values()];
}

export function readShowcase(): ShowcaseGame[] {
  const stored = readStoredJson(KEY);
  // A damaged entry costs only itself. The cut comes after the filter, so bad entries take no
  // places.
  return Array.isArray(stored) ? stored.filter(isShowcaseGame).slice(0, MAX) : [];
}

function writeShowcase(games: readonly CatalogGame[]): void {
  const showcase = toShowcase(games);
  const text = JSON.stringify(showcase);
  // An empty list never replaces a filled one, and unchanged text isn't written again.
  if (showcase.length && text !== readStored(KEY)) writeStored(KEY, text);
}

export const showcasePoster = ({ poster, banner }: ShowcaseGame): string | null => poster ?? banner;
/**
 * Reads and parses the store on each call. Null without an id, for a game that isn't stored and
 * for an empty name.
 */
export const showcaseName = (gameId: string | null | undefined): string | null =>
  (gameId && readShowcase().find(({ id }) => id === gameId)?.name) || null;

export function readExamples(): Record<string, CommandExample> {
  const stored = readStoredJson(EXAMPLES_KEY);
  if (!isRecord(stored)) return {};
  const examples = Object.entries(stored).flatMap(([id, example]) => {
    if (!isRecord(example)) return [];
    const { command, description } = example;
    // An empty array makes `flatMap` drop this entry and keep the others.
    if (typeof command !== 'string' || typeof description !== 'string') return [];
    return [[id, { command, description }] as const];
  });
  return Object.fromEntries(examples);
}

/** Stores one example command per game, the most recently fetched game first. */
function writeExample(gameId: string, commands: readonly GameCommand[]): void {
  const found = commands.find(
    ({ enabled, name, description }) => enabled && name?.trim() && description?.trim(),
  );
  // Repeats part of the test above for the type checker, which can't tell from `find` that both
  // texts are there.
  if (!found?.name || !found.description) return;
  const { [gameId]: present, ...others } = readExamples();
  // An unchanged example returns early, so its game also keeps its place in the order.
  if (present?.command === found.name && present.description === found.description) return;
  const example = { command: found.name, description: found.description };
  // The game was taken out of `others`, so it moves to the front instead of appearing twice. With
  // 60 others stored there are 61 entries, and the last one falls out.
  const entries = [[gameId, example], ...Object.entries(others)].slice(0, MAX_EXAMPLES);
  writeStored(EXAMPLES_KEY, JSON.stringify(Object.fromEntries(entries)));
}

/** Stores the parts of a query result that the signed-out screens show. */
function rememberShowcase({ queryKey, state: { data } }: Pick<Query, 'queryKey' | 'state'>): void {
  if (!Array.isArray(data)) return;
  const [family, key] = queryKey;
  // The length is tested because longer keys can begin with the same two parts and hold something
  // else.
  if (queryKey.length === 2 && family === gameKeys.list[0] && key === gameKeys.list[1]) writeShowcase(data);
  if (family === gameCommandKeys.all[0] && typeof key === 'string') writeExample(key, data);
}

/** Subscribes to the cache for the lifetime of the window. */
export function keepShowcase(queryClient: QueryClient): () => void {
  const cache = queryClient.getQueryCache();
  // Results that arrived before the subscription raise no event for it, so they are gone through
  // first.
  cache.getAll().forEach(rememberShowcase);
  return cache.subscribe((event) => {
    // `setQueryData` raises this event too, so data written straight into the cache is remembered
    // as well.
    if (event.type === 'updated' && event.action.type === 'success') rememberShowcase(event.query);
  });
}
