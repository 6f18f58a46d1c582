import { useEffect, useState } from 'react';
import type { LiveState } from '#shared/live/session.ts';
import { api } from './api.ts';

export interface LiveSnapshot {
  state: LiveState;
  gameId: string | null;
  startedAt: number | null;
}

const OFF: LiveSnapshot = { state: 'disconnected', gameId: null, startedAt: null };
export const isLiveOn = ({ state }: LiveSnapshot): boolean => state !== 'disconnected';

const isEqual = (a: LiveSnapshot, b: LiveSnapshot): boolean =>
  a.state === b.state && a.gameId === b.gameId && a.startedAt === b.startedAt;

/** Whether the streamer is live, for the failure screens: it needs no query client, which may be what is broken. */
export function useLiveSnapshot(): LiveSnapshot {
  const [snapshot, setSnapshot] = useState(OFF);
  useEffect(() => {
    let isShown = true;
    let last: LiveSnapshot | undefined;
    function merge(news: Partial<LiveSnapshot>): void {
      const next = { ...OFF, ...last, ...news };
      // Most pushes only bring new counts.
      if (!isShown || (last && isEqual(next, last))) return;
      last = next;
      setSnapshot(next);
    }
    const takeStatus = ({ state, gameId }: { state: LiveState; gameId?: string }) =>
      merge({ state, gameId: gameId ?? null });
    const takeStats = ({ startedAt }: { startedAt: number | null }) => merge({ startedAt });

    api.getLiveStatus().then(
      (answer) => answer.ok && takeStatus(answer.data),
      () => {},
    );
    api.getLiveStats().then(
      (answer) => answer.ok && takeStats(answer.data),
      () => {},
    );
    const ends = [api.onLiveStatus(takeStatus), api.onLiveStats(takeStats)];
    return () => {
      isShown = false;
      for (const end of ends) end();
    };
  }, []);
  return snapshot;
}
