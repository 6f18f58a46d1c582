import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { Account } from '#shared/account.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import { api } from '../data/api.ts';
import { gamesOpts } from '../data/games.ts';
import { liveStatsOpts, liveStatusOpts } from '../data/live.ts';
import { useGoLive } from '../system/chrome/bar/use-go-live.ts';

const FEED_LENGTH = 100;
const GAME_KEY = 'kvr:desk:game';

/** The newest line first; a combo stays one line whose count grows. */
export function useActivityFeed(): LiveEventLogEntry[] {
  const [entries, setEntries] = useState<LiveEventLogEntry[]>([]);
  useEffect(
    () =>
      api.onLiveEventLog((entry) =>
        setEntries((present) => {
          const others = entry.coalesceKey
            ? present.filter(({ coalesceKey }) => coalesceKey !== entry.coalesceKey)
            : present;
          return [entry, ...others].slice(0, FEED_LENGTH);
        }),
      ),
    [],
  );
  return entries;
}

export function useDesk({ liveIdentities }: Account) {
  const games = useQuery(gamesOpts);
  const status = useQuery(liveStatusOpts);
  const stats = useQuery(liveStatsOpts);
  const [chosen, setChosen] = useState(() => localStorage.getItem(GAME_KEY));

  const playable = (games.data ?? []).filter(({ engine, state }) => engine && !state?.startsWith('locked:'));
  const game = playable.find(({ id }) => id === chosen) ?? playable[0] ?? null;
  const identity = liveIdentities[0] ?? null;
  const live = useGoLive(identity && { ...identity, gameId: game?.id });

  return {
    games,
    playable,
    game,
    identity,
    live,
    modAuthState: status.data?.modAuthState ?? 'n/a',
    stats: stats.data ?? emptyLiveSessionStats(),
    /** On the way, or on air. */
    isOn: live.isLive || live.isConnecting,
    choose(gameId: string) {
      localStorage.setItem(GAME_KEY, gameId);
      setChosen(gameId);
    },
  };
}

export type DeskModel = ReturnType<typeof useDesk>;
