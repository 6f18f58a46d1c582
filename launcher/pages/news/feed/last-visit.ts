import { useEffect, useState } from 'react';
import { readStored, readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { DAY_MS } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { startOfDay } from './dates.ts';
import { createdAt } from './new-games.ts';

const LAST_VISIT_KEY = 'kvr:newsLastVisit';
const SEEN_GAMES_KEY = 'kvr:newsSeenGames';
const FIRST_VISIT_DAYS = 30;

export interface Visit {
  time: number;
  /** Of a game only the day is known, so the ones of the visit's own day are remembered by id. */
  seenGameIds: readonly unknown[] | null;
}

export const isUnseenItem = ({ published }: { published: number }, { time }: Visit): boolean =>
  published > time;

export const isUnseenGame = (game: CatalogGame, { time, seenGameIds }: Visit): boolean =>
  seenGameIds
    ? createdAt(game) >= startOfDay(time) && !seenGameIds.includes(game.id)
    : createdAt(game) > time;

export function readLastVisit(now: number): Visit {
  const time = Number(readStored(LAST_VISIT_KEY));
  if (!Number.isFinite(time) || time <= 0)
    return { time: now - FIRST_VISIT_DAYS * DAY_MS, seenGameIds: null };
  const ids = readStoredJson(SEEN_GAMES_KEY);
  return { time, seenGameIds: Array.isArray(ids) ? ids : null };
}

export function writeLastVisit(time: number, games: readonly CatalogGame[]): Visit {
  const seenGameIds = games.filter((game) => createdAt(game) >= startOfDay(time)).map(({ id }) => id);
  writeStored(LAST_VISIT_KEY, String(time));
  writeStored(SEEN_GAMES_KEY, JSON.stringify(seenGameIds));
  return { time, seenGameIds };
}

/** The visit before this one. This one counts only once the news have loaded, or unseen ones would lose their marks. */
export function useLastVisit(now: number, games: readonly CatalogGame[], hasLoaded: boolean) {
  const [baseline, setBaseline] = useState(() => readLastVisit(now));
  const store = useStableCallback(() => writeLastVisit(Date.now(), games));
  useEffect(() => {
    if (hasLoaded) store();
  }, [hasLoaded, store]);
  return { baseline, markAllRead: () => setBaseline(store()) };
}
