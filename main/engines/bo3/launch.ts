/*
 * Starts the game by handing its folder, Steam's path and the app ID to a PowerShell script. The
 * conditions are tested first, each with its own error: Windows, a valid game folder, no running
 * game without the mod, and an installed Steam. Nothing is started until all of them hold.
 */
import { join } from 'node:path';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LaunchResult } from '#shared/games/game-setup.ts';
import { GameWithoutModError } from '../../mods/find/install-errors.ts';
import { placesIn } from './events/context.ts';
import { createRunWatch } from './events/game-run.ts';
import { assertBlackOps3GameRoot } from './install/game-root.ts';
import type { BlackOps3Machine } from './machine.ts';
import { cfgOf } from './profiles.ts';
import { runtimeResource } from './resources.ts';
import { runScript } from './run-script.ts';

/**
 * In milliseconds, for the whole run of the script.
 */
const LAUNCH_LIMIT_MS = 15_000;

/** Scans the processes again, as the game may just have been closed. */
async function refuseWithoutMod(machine: BlackOps3Machine, folder: string, game: CatalogGame): Promise<void> {
  const gameRun = createRunWatch(machine, machine.clock);
  // `fresh` asks for a new scan instead of an earlier answer.
  const run = await gameRun(placesIn(folder, cfgOf(game)), { fresh: true });
  // Only this state stops the launch; any other result of the scan lets it go on.
  if (run === 'without mod') throw new GameWithoutModError(game.name);
}

/** Through Steam, which has to be told to load the mod. */
export async function launch(
  machine: BlackOps3Machine,
  folder: string,
  game: CatalogGame,
): Promise<LaunchResult> {
  if (machine.platform !== 'win32') {
    throw new Error(LOADER_FAILURES.zombiesOnlyOnWindows);
  }
  assertBlackOps3GameRoot(folder, game);
  await refuseWithoutMod(machine, folder, game);
  const steam = await machine.findSteamInstallDir();
  if (!steam) throw new Error(LOADER_FAILURES.zombiesNoSteam);
  const args = [
    '-NoLogo',
    '-NoProfile',
    '-ExecutionPolicy',
    'Bypass',
    '-File',
    runtimeResource('launch-black-ops-3.ps1'),
    '-GameRoot',
    folder,
    '-SteamPath',
    join(steam, 'steam.exe'),
    '-SteamAppId',
    game.steamAppId ?? '',
  ];
  // Throws if the script fails, so the success below is reached only when it ended without an
  // error.
  await runScript(machine, args, { timeoutMs: LAUNCH_LIMIT_MS });
  return { success: true };
}
