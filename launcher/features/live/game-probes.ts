import type { ProbeTarget, StableProbe } from '#launcher/data/game-connection.ts';
import { HEARTBEAT_STALE_MS } from '#launcher/data/game-connection.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { probeAttributionForEngine } from '#shared/games/engines.ts';
import type { EngineHealth } from '#shared/games/game-status.ts';
import { resolveModEngine } from '#shared/games/games.ts';

const TOO_MANY_ERRORS = 3;

/** Null for a game whose mod can't be asked from here. */
export function probeTargetFor(game: CatalogGame): ProbeTarget | null {
  const engine = resolveModEngine(game);
  const attribution = engine && probeAttributionForEngine(engine);
  if (!attribution) return null;
  if (attribution === 'game-id') return { key: `${engine}:${game.id}`, engine, port: null, gameId: game.id };
  const port = typeof game.engineConfig?.port === 'number' ? game.engineConfig.port : null;
  return { key: `${engine}:${port ?? 'default'}`, engine, port, gameId: null };
}

export function computeConnected(engine: string, modSlug: string | null, probe: StableProbe | null): boolean {
  if (!probe?.serverRunning || probe.heartbeatStale) return false;
  if ((probe.dispatcherConsecutiveErrors ?? 0) >= TOO_MANY_ERRORS) return false;
  const attribution = probeAttributionForEngine(engine);
  if (attribution === 'slug-match') return modSlug !== null && probe.gameSlug === modSlug;
  // Games of other engines may share a port, too; their mods don't all say whose they are.
  const isAnother = modSlug !== null && probe.gameSlug !== null && probe.gameSlug !== modSlug;
  return attribution !== null && !(attribution === 'port' && isAnother);
}

/** When the next mod will have been silent for too long, should it not be heard of again. */
export function nextHeartbeatStaleAt(probes: readonly EngineHealth[], now: number): number | null {
  const ends = probes.flatMap(({ dispatcherHeartbeatMs: heartbeat = Number.NaN }) =>
    Math.abs(now - heartbeat) <= HEARTBEAT_STALE_MS ? [heartbeat + HEARTBEAT_STALE_MS + 1] : [],
  );
  return ends.length ? Math.min(...ends) : null;
}
