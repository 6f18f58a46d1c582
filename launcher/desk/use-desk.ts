import { useEffect, useState } from 'react';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import { api } from '../data/api.ts';
import { useLiveStats, useLiveStatus } from '../data/live.ts';
import { useLiveGame } from '../system/live/live-game-provider.tsx';

const FEED_LENGTH = 100;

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

export function useDesk() {
  const { liveGame, libraryGames, setLiveGame, live } = useLiveGame();
  return {
    game: liveGame,
    games: libraryGames,
    modAuthState: useLiveStatus().data?.modAuthState ?? 'n/a',
    stats: useLiveStats().data ?? emptyLiveSessionStats(),
    isLive: live.isLive,
    /** On the way, or on air. */
    isOn: live.isLive || live.isConnecting,
    choose: setLiveGame,
  };
}

export type DeskModel = ReturnType<typeof useDesk>;
