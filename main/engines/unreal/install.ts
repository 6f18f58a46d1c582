/*
 * Installs and removes the mod in one copy whose UE4SS is already present. installMod hands the
 * archive to runFootprintedInstall with a mapping from packed names to this copy's paths, then
 * finishes the unpacked files with a port file and a registration. uninstall reverses this through
 * uninstallWithLoaders, unregistering the mod before its files go and then removing UE4SS if
 * nothing else needs it.
 */
import { posix } from 'node:path';
import { GAME_FAILURES, LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../../mods/engine-handler.ts';
import type { FolderChanges } from '../../mods/install/folder-changes.ts';
import { runFootprintedInstall } from '../../mods/install/footprinted-install.ts';
import { hasForeignPlugin, otherModsIn } from '../../mods/install/other-mods.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { getRuntimeOwner } from '../../mods/ledger/ledgers.ts';
import { isLoaderUnchanged } from '../loader/loader.ts';
import { removeLoader, uninstallWithLoaders } from '../loader/remove-loader.ts';
import { checkStoreSignatures, placesFor, signatureFolder } from './archive-places.ts';
import type { UnrealCopy } from './config.ts';
import { cfgOf } from './config.ts';
import { removeIpcFolders } from './ipc-folders.ts';
import { findModMain, hasMod, listOtherMods, modFolderIn } from './mod-files.ts';
import { registerMod, unregisterMod } from './registration.ts';
import { binDir, findUe4ssHome, hasUe4ss, UE4SS_RUNTIME, ue4ssLoader } from './ue4ss-files.ts';

const signatureCollisionError = (path: string): Error =>
  new Error(fillParams(LOADER_FAILURES.ue4ssForeignSignature, { path }));

/** Throws when the install would replace a signature of somebody else's, which the game's other mods may need. */
function refuseForeignSignatures(changes: FolderChanges, home: string): void {
  // The closing slash keeps a neighbour such as "UE4SS_SignaturesOld" from matching.
  const folder = `${signatureFolder(home)}/`;
  const replaced = changes.writtenFiles().find(({ rel, backup }) => backup && rel.startsWith(folder));
  if (replaced) throw signatureCollisionError(placeOf(changes.installPath, replaced.rel));
}

/** Writes the port of the mod's web server. */
async function writePortConfig(changes: FolderChanges, { folder, config }: UnrealCopy): Promise<void> {
  // This has to run after unpacking, as it looks for the script on disk. A mod without a main.lua
  // gets no port file.
  const main = await findModMain(folder, config);
  if (!main) return;
  const content = [Buffer.from(JSON.stringify({ port: config.port }))];
  // The file goes beside the script: for "H/Mods/Kelvori/scripts/main.lua" it is
  // "H/Mods/Kelvori/scripts/kelvori-runtime.json". The path is relative with forward slashes,
  // hence posix.
  await changes.write([{ rel: `${posix.dirname(main)}/kelvori-runtime.json`, content }]);
}

export async function installMod(
  copy: UnrealCopy,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<ModInstallResult> {
  const { folder, store, config } = copy;
  if (!game.modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: game.id }));
  await ensureUserWritableInstallPath(folder);
  // The mod's folder depends on where UE4SS lives, so without a home there is nowhere to unpack
  // to.
  const home = await findUe4ssHome(folder, config);
  if (!home || !(await hasUe4ss(folder, config))) {
    throw new Error(LOADER_FAILURES.ue4ssNotInstalled);
  }
  // Lower case on both sides, since the archive may spell the folder differently. The slash keeps
  // "KelvoriOld/" from counting as part of "Kelvori/".
  const own = `${modFolderIn(home, config)}/`.toLowerCase();
  return runFootprintedInstall({
    installPath: folder,
    game,
    runtime: UE4SS_RUNTIME,
    isExclusive: (rel) => rel.toLowerCase().startsWith(own),
    archive: {
      // Without a store there is nothing to check, because placesFor gives store signatures no
      // special place then either.
      checkFiles: (names) => (store ? checkStoreSignatures(names, store) : undefined),
      placeOf: placesFor(copy, cfgOf(game), home),
    },
    // The refusal comes first, so that a foreign signature stops the install before the port file
    // and the registration are written. Registering comes last, when the files it refers to are in
    // place.
    async afterUnpacking(changes) {
      refuseForeignSignatures(changes, home);
      await writePortConfig(changes, copy);
      await registerMod(changes, home, config.modFolder);
    },
    signal,
  });
}

/** Removes the loader if we installed it and no other mod needs it. */
async function removeUe4ss({ folder, config }: UnrealCopy, gameId: string, signal: AbortSignal) {
  const nothing: RemovalResult = { removed: [], failed: [] };
  const loader = await ue4ssLoader(folder, config);
  // Being recorded as ours is not enough: a loader whose files have changed since is left alone.
  const isOurs = getRuntimeOwner(folder, UE4SS_RUNTIME)?.managedByUs && (await isLoaderUnchanged(loader));
  // Ends before the IPC folders as well, so a copy with a foreign loader or another game's mod
  // keeps them.
  if (!isOurs || otherModsIn(folder, gameId).length) return nothing;
  const isNeeded = hasForeignPlugin(folder, await listOtherMods(folder, config));
  // When another mod still needs the loader, it stays, but the IPC folders below are removed all
  // the same.
  const { removed, failed } = isNeeded ? nothing : await removeLoader(loader, signal);
  const ipc = await removeIpcFolders(config.ipcDirs, signal);
  // Cuts the binaries folder and its slash, so names read as in a deep clean. If binDir gives
  // "Harbor/Binaries/Win64", 22 characters go and "Harbor/Binaries/Win64/UE4SS.dll" becomes
  // "UE4SS.dll".
  const inBinaries = (rels: readonly string[]) => rels.map((rel) => rel.slice(binDir(config).length + 1));
  return {
    removed: [...inBinaries(removed), ...ipc.removed],
    failed: [...inBinaries(failed), ...ipc.failed],
  };
}

export async function uninstall(
  copy: UnrealCopy,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const { folder } = copy;
  await ensureUserWritableInstallPath(folder);
  return uninstallWithLoaders(
    {
      installPath: folder,
      gameId: game.id,
      // Asks the disk and not the ledger, so a mod that was put there by hand counts too.
      isPresent: () => hasMod(folder, copy.config),
      // UE4SS must never look for a mod that is gone.
      beforeFiles: (files) => unregisterMod(folder, copy.config, files, signal),
      signal,
    },
    () => removeUe4ss(copy, game.id, signal),
  );
}
