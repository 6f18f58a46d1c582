/*
 * Works out where a game's program, mod folder and log are, after checking that the game really
 * has a supported Zombies profile. The checks build on each other: registered runtime, readable
 * engine config, matching Steam id and, last, a known install path. The first one that fails
 * throws, so a caller gets either a complete context or none.
 */
import { join } from 'node:path';
import type { BlackOps3EngineConfig } from '#shared/engine-config/black-ops-3.ts';
import { parseCallOfDutyZombiesEngineConfig } from '#shared/engine-config/black-ops-3.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { getGameRuntime } from '../../../mods/game-registry.ts';
import { placeOf } from '../../../mods/ledger/footprint-files.ts';
import { getInstallPath } from '../../../mods/ledger/ledgers.ts';
import { supportedCallOfDutyZombiesProfile } from '../profiles.ts';

export interface GamePlaces {
  executablePath: string;
  /** The mod's folder. */
  modRoot: string;
  logPath: string;
}

export const placesIn = (
  installPath: string,
  { exeName, install, transport }: BlackOps3EngineConfig,
): GamePlaces => ({
  executablePath: join(installPath, exeName),
  modRoot: placeOf(installPath, install.path),
  logPath: placeOf(installPath, transport.logFile),
});

export interface BlackOps3Context extends GamePlaces {
  gameId: string;
  installPath: string;
}

/** Where the game's events are written; throws with a message for the streamer. */
export function blackOps3Context(gameId: string | null | undefined): BlackOps3Context {
  if (!gameId) throw new Error('A game id is required for Call of Duty Zombies events.');
  const runtime = getGameRuntime(gameId);
  // Also catches a game without any runtime, as `undefined` differs from the engine name.
  if (runtime?.engine !== 'call_of_duty_zombies') {
    throw new Error(`No Call of Duty Zombies runtime profile is registered for ${gameId}.`);
  }
  const config = parseCallOfDutyZombiesEngineConfig(runtime.engineConfig);
  if (!config) throw new Error(`The ${gameId} Zombies profile is not supported.`);
  const { steamAppIds } = supportedCallOfDutyZombiesProfile(config.profile);
  if (!steamAppIds.includes(runtime.steamAppId ?? '')) {
    throw new Error(`The ${gameId} Zombies profile has an invalid Steam identity.`);
  }
  // The id that was asked for goes first; the runtime's own id is the fallback when no path is
  // recorded under it.
  const installPath = getInstallPath(gameId) ?? getInstallPath(runtime.id);
  if (!installPath) throw new Error(LOADER_FAILURES.zombiesInstallFirst);
  // Carries the runtime's id, which need not be the text that was passed in.
  return { gameId: runtime.id, installPath, ...placesIn(installPath, config) };
}
