/*
 * Clears a copy in two passes. The first removes the loader's own files through removeLoader; the
 * second moves leftover UE4SS files and mods into a backup folder and deletes the IPC folders. A
 * failure in the first pass ends the run with its result, so the second starts only after a
 * complete loader removal.
 */
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import { newBackupFolder, quarantineConflict } from '../../mods/install/conflict-backups.ts';
import { otherModsIn } from '../../mods/install/other-mods.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import { removeLoader, uninstallWithLoaders } from '../loader/remove-loader.ts';
import type { UnrealCopy } from './config.ts';
import { removeIpcFolders } from './ipc-folders.ts';
import { binDir, LIBRARY, PROXY, SETTINGS, ue4ssLoader } from './ue4ss-files.ts';

/**
 * These names and the ones in FILES are relative to the folder that binDir gives.
 */
const FOLDERS = ['ue4ss', 'Mods'];
const FILES = [PROXY, 'xinput1_3.dll', LIBRARY, SETTINGS, 'UE4SS.log'];

/** Moves the rest of UE4SS, whoever installed it, into a backup folder: it may hold the streamer's own mods. */
async function moveRestAside({ folder, config }: UnrealCopy, signal: AbortSignal): Promise<RemovalResult> {
  // Made once per run, so the folders and the loose files end up in the same backup.
  const backupFolder = newBackupFolder(folder, Date.now());
  const move = (names: readonly string[], ending = ''): RemovalResult => {
    const result: RemovalResult = { removed: [], failed: [] };
    for (const name of names) {
      signal.throwIfAborted();
      // One path per call, so that a success or failure can be reported under its own name.
      const paths = [`${binDir(config)}/${name}`];
      const { quarantined, failed } = quarantineConflict(folder, backupFolder, { paths });
      if (quarantined.length) result.removed.push(name + ending);
      if (failed.length) result.failed.push(name + ending);
    }
    return result;
  };
  const folders = move(FOLDERS, '/');
  const ipc = await removeIpcFolders(config.ipcDirs, signal);
  const failed = [...folders.failed, ...ipc.failed];
  // With a failure among the folders the loose files stay where they are, and they are reported
  // neither as removed nor as failed.
  const files = failed.length ? null : move(FILES);
  return {
    removed: [...folders.removed, ...ipc.removed, ...(files?.removed ?? [])],
    failed: [...failed, ...(files?.failed ?? [])],
  };
}

/** Removes the mod and UE4SS with all its mods, so that both can be installed afresh. */
export async function deepClean(
  copy: UnrealCopy,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const { folder } = copy;
  // Checked before anything is touched: clearing the folder would also take away the mods that
  // other games have in it.
  const others = otherModsIn(folder, game.id);
  if (others.length) {
    throw new Error(fillParams(LOADER_FAILURES.ue4ssSharedFolder, { games: others.join(', ') }));
  }
  await ensureUserWritableInstallPath(folder);
  return uninstallWithLoaders(
    { installPath: folder, gameId: game.id, isPresent: async () => false, signal },
    async () => {
      const ours = await removeLoader(await ue4ssLoader(folder, copy.config), signal);
      if (ours.failed.length) return ours;
      const rest = await moveRestAside(copy, signal);
      // The loader's failures are known to be empty here, so only those of the second pass are
      // returned.
      return { removed: [...ours.removed, ...rest.removed], failed: rest.failed };
    },
  );
}
