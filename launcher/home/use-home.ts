/*
 * Joins the live game, the library and the live data into one model for the home page. Until
 * status or statistics have arrived, "n/a" and empty statistics stand in, so readers needn't
 * handle undefined.
 */
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import { useLiveStats, useLiveStatus } from '../data/live.ts';
import { useLiveGame } from '../system/live/live-game-provider.tsx';

export function useHome() {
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

export type HomeModel = ReturnType<typeof useHome>;
