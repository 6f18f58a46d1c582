import { queryOptions } from '@tanstack/react-query';
import { createContext, useContext } from 'react';
import type { EngineHealth, GameTrouble } from '#shared/games/game-status.ts';
import { api } from './api.ts';
import { ENGINE_HEALTH_KEY } from './query-keys.ts';

export const HEARTBEAT_STALE_MS = 10_000;

/** What a connected mod reports about itself. */
export type GameModHealth = { gameId: string } & Pick<
  EngineHealth,
  'modVersion' | 'gameVersion' | 'playerName' | 'worldName' | 'serverRunning'
>;

export interface GameConnection {
  gameId: string;
  label: string;
  connected: boolean;
  health: GameModHealth | null;
  trouble?: GameTrouble;
}

export interface GameConnectionValue {
  /** One entry for each game of the catalogue. */
  games: readonly GameConnection[];
  connectedGames: readonly GameConnection[];
  /** Probes every mod again at once. */
  refreshAll: () => Promise<void>;
}

export const GameConnectionContext = createContext<GameConnectionValue | null>(null);

export function useGameConnection(): GameConnectionValue {
  const value = useContext(GameConnectionContext);
  if (!value) throw new Error('useGameConnection must be used within GameConnectionProvider');
  return value;
}

/** Whether the game's mod answers now. */
export const useIsGameConnected = (gameId: string): boolean =>
  useGameConnection().connectedGames.some((game) => game.gameId === gameId);

export const useGameTrouble = (id: string): GameTrouble | undefined =>
  useGameConnection().games.find(({ gameId }) => gameId === id)?.trouble;

/** One mod to ask. Games that share an engine and a port share it. */
export interface ProbeTarget {
  key: string;
  engine: string;
  port: number | null;
  gameId: string | null;
}

/** Null while the mod doesn't answer. */
export const probeOpts = ({ key, engine, port, gameId }: ProbeTarget) =>
  queryOptions({
    queryKey: [...ENGINE_HEALTH_KEY, key],
    async queryFn(): Promise<EngineHealth | null> {
      const answer = await api.checkEngineHealth(engine, port, gameId);
      return answer.ok ? answer.data : null;
    },
    refetchInterval: 5000,
    staleTime: 2500,
    // Polling pauses while the window is hidden, so the last heartbeat is stale.
    refetchOnWindowFocus: 'always',
  });

/** A probe without the ever-changing heartbeat time, so that equal probes mean no change. */
export type StableProbe = Omit<EngineHealth, 'dispatcherHeartbeatMs'> & { heartbeatStale: boolean };

export function toStableProbe(probe: EngineHealth | null | undefined, now: number): StableProbe | null {
  if (!probe) return null;
  const { dispatcherHeartbeatMs: heartbeat, ...rest } = probe;
  const isFresh = heartbeat === undefined || Math.abs(now - heartbeat) <= HEARTBEAT_STALE_MS;
  return { ...rest, heartbeatStale: !isFresh };
}

export const toGameModHealth = (gameId: string, probe: StableProbe): GameModHealth => {
  const { modVersion, gameVersion, playerName, worldName, serverRunning } = probe;
  return { gameId, modVersion, gameVersion, playerName, worldName, serverRunning };
};
