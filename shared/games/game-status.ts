import type { Plain } from '../plain.ts';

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
};

/** What is going on in the game, as its mod says it. */
export type GameStatus = {
  gameId: string;
  inWorld: Plain;
  playerCount: Plain;
  playerPosition: Plain;
  extra: { modResolved?: boolean; modDegraded?: boolean; degradedReason?: string };
};
