import type { Plain } from '../plain.ts';

/** The code of a failure: the game was started in a way that leaves its mod out. */
export const GAME_WITHOUT_MOD = 'GAME_WITHOUT_MOD';
/** The code of a failure: the game runs, and its mod may still report ready. */
export const GAME_LOADING = 'GAME_LOADING';
/** The code of a failure: Windows keeps the game apart from programs with fewer rights. */
export const GAME_AS_ADMINISTRATOR = 'GAME_AS_ADMINISTRATOR';

/** Why a game that runs doesn't do what viewers send, where the streamer can help. */
export type GameTrouble = 'without-mod' | 'loading' | 'as-administrator' | 'in-background';

/** A sign of life from a game's mod. */
export type EngineHealth = {
  engine: string;
  modVersion?: string;
  gameVersion: string;
  playerName?: string;
  worldName?: string;
  serverRunning?: boolean;
  gameSlug: string | null;
  /** Both are missing when the mod has no dispatcher. */
  dispatcherHeartbeatMs?: number;
  dispatcherConsecutiveErrors?: number;
  trouble?: GameTrouble;
};

/** What is going on in the game, as its mod says it. */
export type GameStatus = {
  gameId: string;
  inWorld: Plain;
  playerCount: Plain;
  playerPosition: Plain;
  extra: { modResolved?: boolean; modDegraded?: boolean; degradedReason?: string };
};
