/*
 * Installs and removes a Godot mod, with a footprint of what was written as the link between the
 * two. Installing checks the game and the folder, unpacks the archive into the mod folder, and
 * then registers the script in the override file. Uninstalling goes the other way: the override
 * file is put right first, then the mod's files go, and last the folder if it is empty.
 */
import { rmdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { GodotEngineConfig } from '#shared/engine-config/godot.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../../mods/engine-handler.ts';
import { runFootprintedInstall } from '../../mods/install/footprinted-install.ts';
import { restoreFormerContent } from '../../mods/install/former-content.ts';
import { uninstallFootprint } from '../../mods/install/uninstall-footprint.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import type { FootprintFile } from '../../mods/ledger/records.ts';
import { removeOwnedFilesAsync } from '../../mods/ledger/remove-owned-files.ts';
import { OVERRIDE_CFG, registerAutoload, unregisterAutoload } from './override-file.ts';
import { godotConfig, modFolder, scriptPath } from './paths.ts';

export async function installMod(
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<ModInstallResult> {
  const config = godotConfig(game);
  // These checks come before anything is written, so a failure here leaves the folder as it was.
  if (!game.modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: game.id }));
  if (!(await pathExists(join(folder, config.exeName)))) {
    throw new Error(fillParams(GAME_FAILURES.programNotIn, { program: config.exeName, folder }));
  }
  await ensureUserWritableInstallPath(folder);

  // Letter case is ignored, and the slash at the end matters: with mods/kelvori, the name
  // mods/kelvori2/a.gd is outside.
  const isInModFolder = (rel: string) => rel.toLowerCase().startsWith(`${config.modFolder.toLowerCase()}/`);
  return runFootprintedInstall({
    installPath: folder,
    game,
    isExclusive: isInModFolder,
    archive: {
      // One name outside the mod folder rejects the whole archive, and the error lists each such
      // name.
      checkFiles(names) {
        const outside = names.filter((name) => !isInModFolder(name));
        if (!outside.length) return;
        throw new Error(`Mod zip wrote outside ${config.modFolder}: ${outside.join(', ')}`);
      },
    },
    // The entry is written once the script is in place, because it makes the game load that script
    // at its start.
    afterUnpacking: (changes) => registerAutoload(changes, config),
    signal,
  });
}

/** Restores the override file from before the mod. If it was changed since, only the mod's line is removed. */
async function restoreOverride(
  folder: string,
  config: GodotEngineConfig,
  footprint: readonly FootprintFile[],
  signal: AbortSignal,
): Promise<void> {
  // Empty when the footprint doesn't list the override file. Then only the last step, removing the
  // line, has something to do.
  const files = footprint.filter(({ rel }) => rel === OVERRIDE_CFG);
  await removeOwnedFilesAsync(folder, { files }, signal);
  await restoreFormerContent(folder, files, signal);
  signal.throwIfAborted();
  // Runs last, on whatever file is there by now. It does nothing if there is none or if the entry
  // is already gone.
  await unregisterAutoload(folder, config);
}

export async function uninstall(
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const config = godotConfig(game);
  await ensureUserWritableInstallPath(folder);
  const result = await uninstallFootprint({
    installPath: folder,
    gameId: game.id,
    isPresent: () => pathExists(scriptPath(folder, config)),
    // The game must never look for a script that is gone.
    beforeFiles: (files) => restoreOverride(folder, config, files, signal),
    signal,
  });
  // rmdir removes only an empty folder. If the streamer keeps files in it, the call fails, and the
  // folder stays without an error.
  await rmdir(modFolder(folder, config)).catch(() => {});
  return result;
}
