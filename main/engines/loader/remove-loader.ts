/*
 * Takes loaders and mods out of a game's folder by their footprints, and drops a record only when
 * no file has failed. A loader that couldn't be removed completely gets a marker as its
 * fingerprint, which lets a later attempt still treat it as unchanged.
 */
import type { RemovalResult } from '#shared/games/game-setup.ts';
import type { FootprintRemoval } from '../../mods/install/uninstall-footprint.ts';
import { uninstallFootprint } from '../../mods/install/uninstall-footprint.ts';
import {
  clearInstall,
  clearRuntimeOwner,
  completeInstall,
  getFootprint,
  getInstall,
  getRuntimeOwner,
  runtimeFootprintOwner,
  setInstall,
  setRuntimeOwner,
} from '../../mods/ledger/ledgers.ts';
import type { Loader } from './loader.ts';
import { CLEANUP_PENDING_FINGERPRINT, loaderFootprint } from './loader.ts';

/** Removes a loader's files, and restores the streamer's files that it had replaced. */
export async function removeLoader(loader: Loader, signal: AbortSignal): Promise<RemovalResult> {
  const { installPath, runtime } = loader;
  const gameId = runtimeFootprintOwner(runtime);
  const footprint = await loaderFootprint(loader);
  // The footprint may have been rebuilt from the main files. It is stored first, because the
  // uninstall below gets only the owner's id, not the files.
  if (footprint && !getFootprint(installPath, gameId)) {
    completeInstall(installPath, gameId, footprint.files, runtime);
  }
  const result = await uninstallFootprint({ installPath, gameId, isPresent: async () => false, signal });
  const owner = getRuntimeOwner(installPath, runtime);
  if (!result.failed.length) clearRuntimeOwner(installPath, runtime);
  else if (owner) {
    setRuntimeOwner(installPath, runtime, { ...owner, fingerprint: CLEANUP_PENDING_FINGERPRINT });
  }
  return result;
}

/**
 * Removes a mod, and then the loaders that only it needed. Until all of it is removed, the game's folder stays in the
 * records.
 */
export async function uninstallWithLoaders(
  removal: FootprintRemoval,
  removeLoaders: () => Promise<RemovalResult>,
): Promise<RemovalResult> {
  const { gameId } = removal;
  // Read before the uninstall, so that it can be written back whatever the uninstall does to it.
  const record = getInstall(gameId);
  const mod = await uninstallFootprint(removal);
  // The loaders stay while files of the mod are left.
  if (mod.failed.length) return mod;
  if (record) setInstall(gameId, { ...record, sourceHash: '' });
  const loaders = await removeLoaders();
  if (!loaders.failed.length) clearInstall(gameId);
  // The mod has no failures at this point, so those of the loaders are all there are.
  return { removed: [...mod.removed, ...loaders.removed], failed: loaders.failed };
}
