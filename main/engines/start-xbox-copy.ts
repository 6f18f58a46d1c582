/*
 * Decides whether an Xbox copy may be started directly, finds its registered program and starts
 * it. Each refusal is an error with the game's name.
 */
import { configuredAntiCheat } from '#shared/engine-config/stores.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { XboxAntiCheatUnsupportedError, XboxLaunchUnsupportedError } from '../mods/find/install-errors.ts';
import { resolveXboxRegisteredExecutable } from '../mods/find/xbox-package.ts';
import { xboxStoreOverlay } from '../mods/install/store-copies.ts';
import { startProgram } from './start-program.ts';

/** Starts the program that the game's Xbox package registers, where that is allowed. */
export async function startXboxCopy(
  folder: string,
  game: CatalogGame,
  start: typeof startProgram = startProgram,
): Promise<void> {
  const overlay = xboxStoreOverlay(game);
  // An overlay for the game takes precedence over this check.
  if (!overlay && configuredAntiCheat(game)) throw new XboxAntiCheatUnsupportedError(game.name);
  // A launcher-only game ends in the same error as one without a registered program.
  const program = overlay?.launch === 'launcher-only' ? null : resolveXboxRegisteredExecutable(folder);
  if (!program) throw new XboxLaunchUnsupportedError(game.name);
  await start(program);
}
