/*
 * Installs a mod into a game's folder and removes it again, while the ledger keeps who owns the
 * shared loader. Games that load mods by themselves take a short path without owner record or
 * stamp. For the others, the state of the folder is read before the install and the owner record
 * is written after it. Removal leaves the loader in place while another plugin needs it, and drops
 * the owner record last.
 */
import { rmdir } from 'node:fs/promises';
import { GAME_FAILURES, LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../../mods/engine-handler.ts';
import { runFootprintedInstall } from '../../mods/install/footprinted-install.ts';
import { recoverFolder } from '../../mods/install/recover-folder.ts';
import { assertNoStoreAntiCheatConflict } from '../../mods/install/store-copies.ts';
import { uninstallFootprint } from '../../mods/install/uninstall-footprint.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import {
  clearRuntimeOwner,
  gameIdsOnPath,
  getFootprint,
  getRuntimeOwner,
  setRuntimeOwner,
} from '../../mods/ledger/ledgers.ts';
import { ownedFiles } from '../../mods/ledger/records.ts';
import { readIl2cppStamp, STAMP_FILE } from './il2cpp-stamp.ts';
import { renewInterop } from './interop.ts';
import {
  BEPINEX_RUNTIME,
  bepInExFingerprint,
  hasBepInEx,
  hasMod,
  hasPluginBelow,
  isBepInExCore,
  nativeUnityConfig,
  ownFolders,
  PLUGINS,
} from './loader.ts';

/**
 * The slash at the end of each folder keeps "BepInEx/plugins/Kelvori2/a.dll" from matching
 * "BepInEx/plugins/Kelvori". The stamp counts as the mod's own, so that removal doesn't take it
 * for a part of the loader.
 */
const isOwnPath = (game: CatalogGame) => {
  const folders = ownFolders(game).map((folder) => `${folder.toLowerCase()}/`);
  return (rel: string): boolean => {
    const path = rel.toLowerCase();
    return path === STAMP_FILE.toLowerCase() || folders.some((folder) => path.startsWith(folder));
  };
};

export async function installMod(
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<ModInstallResult> {
  if (!game.modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: game.id }));
  const native = nativeUnityConfig(game);
  if (native?.loader.kind === 'none') {
    throw new Error(fillParams(LOADER_FAILURES.noLoader, { game: game.name }));
  }
  await assertNoStoreAntiCheatConflict(folder, game);
  await ensureUserWritableInstallPath(folder);
  const common = { installPath: folder, game, isExclusive: isOwnPath(game), signal };
  if (native) return runFootprintedInstall(common);

  // Recovery comes before the three readings, and these come before the install: afterwards the
  // loader would seem to have been there already, and the archive may have replaced the stamp.
  await recoverFolder(folder);
  const previous = await readIl2cppStamp(folder);
  const owner = getRuntimeOwner(folder, BEPINEX_RUNTIME);
  const wasThere = await hasBepInEx(folder);
  const result = await runFootprintedInstall({
    ...common,
    runtime: BEPINEX_RUNTIME,
    afterUnpacking: (changes) => renewInterop(changes, previous),
  });
  // The footprint also shows a loader of ours whose owner record was lost with a killed process.
  const isOurs = ownedFiles(getFootprint(folder, game.id)).some(({ rel }) => isBepInExCore(rel));
  // An existing record wins, so a reinstall doesn't turn a streamer's loader into ours. Without a
  // record, a loader that was there and whose core isn't in our footprint gives false. The
  // fingerprint is taken from the core as it is after the install.
  setRuntimeOwner(folder, BEPINEX_RUNTIME, {
    managedByUs: owner?.managedByUs ?? (isOurs || !wasThere),
    fingerprint: await bepInExFingerprint(folder),
  });
  return result;
}

export async function uninstall(
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const isOwn = isOwnPath(game);
  await ensureUserWritableInstallPath(folder);
  const result = await uninstallFootprint({
    installPath: folder,
    gameId: game.id,
    isPresent: () => hasMod(folder, game),
    loader: {
      // A recorded plugin is the mod's wherever it lies: the loader brings none.
      owns: (rel) => !isOwn(rel) && !rel.toLowerCase().startsWith(`${PLUGINS.toLowerCase()}/`),
      isNeeded: () => hasPluginBelow(folder, PLUGINS),
    },
    signal,
  });
  // Without the recursive option only an empty folder goes; one with foreign files in it fails
  // here and stays.
  for (const own of ownFolders(game)) await rmdir(placeOf(folder, own)).catch(() => {});

  // The record belongs to the folder, not to one game entry, so it must outlast this removal while
  // a file failed, the loader remains or another mod is recorded on the path.
  const isGone = !result.failed.length && !(await hasBepInEx(folder)) && !gameIdsOnPath(folder).length;
  if (isGone && getRuntimeOwner(folder, BEPINEX_RUNTIME)?.managedByUs) {
    clearRuntimeOwner(folder, BEPINEX_RUNTIME);
  }
  return result;
}
