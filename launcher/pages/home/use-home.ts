/*
 * Gathers the live game, the library, the session stats and the on-air state into one model for
 * the home page, with fallbacks so that its readers needn't handle stats or a status that haven't
 * loaded.
 */
import { useLiveStats, useLiveStatus } from '#launcher/data/live.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { emptyLiveSessionStats } from '#shared/live/session.ts';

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
