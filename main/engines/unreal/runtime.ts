/*
 * Installs or updates UE4SS in a copy of a game, unless the one found there belongs to the
 * streamer. ensureRuntime first makes the folder writable and recovers it, then lets isTheirs
 * compare the files with the ledger's owner record. Otherwise it downloads the archive to a
 * temporary place, plans its files and hands them to installLoader with the record to keep.
 */
import { withArchive } from '#node/archive.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RuntimeRelease } from '#shared/games/game-setup.ts';
import { recoverFolder } from '../../mods/install/recover-folder.ts';
import { ensureUserWritableInstallPath } from '../../mods/install/write-access.ts';
import {
  clearFootprint,
  getRuntimeOwner,
  runtimeFootprintOwner,
  setRuntimeOwner,
} from '../../mods/ledger/ledgers.ts';
import { withTemporaryArchive } from '../loader/fetch-archive.ts';
import { installLoader } from '../loader/install-loader.ts';
import { fingerprintOf, isLoaderUnchanged, isUnfinished } from '../loader/loader.ts';
import type { UnrealCopy } from './config.ts';
import { cfgOf } from './config.ts';
import { acquireUe4ssZip, fetchLatestUe4ss } from './release.ts';
import { planUe4ss } from './ue4ss-archive.ts';
import { hasUe4ss, UE4SS_RUNTIME, ue4ssLoader } from './ue4ss-files.ts';

/** A UE4SS that the streamer has installed, or put in the place of ours, is neither replaced nor changed. */
async function isTheirs({ folder, config }: UnrealCopy): Promise<boolean> {
  if (!(await hasUe4ss(folder, config))) return false;
  const owner = getRuntimeOwner(folder, UE4SS_RUNTIME);
  const loader = await ue4ssLoader(folder, config);
  // An unfinished install of ours still counts as ours even if its files don't match, so that it
  // can be installed again.
  if (owner?.managedByUs && (isUnfinished(owner) || (await isLoaderUnchanged(loader)))) return false;
  // This covers a loader without a record, and ours whose files have changed. The old footprint is
  // cleared, so its files no longer count as ours. A loader already recorded as theirs skips this
  // step.
  if (!owner || owner.managedByUs) {
    clearFootprint(folder, runtimeFootprintOwner(UE4SS_RUNTIME));
    const fingerprint = (await fingerprintOf(loader)) ?? '';
    setRuntimeOwner(folder, UE4SS_RUNTIME, { managedByUs: false, fingerprint });
  }
  return true;
}

export async function ensureRuntime(copy: UnrealCopy, game: CatalogGame, signal: AbortSignal): Promise<void> {
  const { folder } = copy;
  await ensureUserWritableInstallPath(folder);
  await recoverFolder(folder);
  if (await isTheirs(copy)) return;
  await withTemporaryArchive('ue4ss', async (archive) => {
    const release = await acquireUe4ssZip(copy.config, game.id, archive, signal);
    await withArchive(archive, async (entries) => {
      // Planning only reads from the game's folder, so an unusable archive throws before
      // installLoader changes anything.
      const { library, proxy, files, lasting } = await planUe4ss(entries, copy, game);
      // This runs inside both callbacks because the planned contents are read from the open
      // archive.
      await installLoader({
        installPath: folder,
        runtime: UE4SS_RUNTIME,
        mainFiles: [library],
        required: [library, proxy],
        files,
        lasting,
        incomplete: LOADER_FAILURES.ue4ssVanished,
        record: {
          managedByUs: true,
          releaseId: release.publishedAt,
          sourceUrl: release.downloadUrl,
          installedAt: new Date().toISOString(),
        },
        signal,
      });
    });
  });
}

export async function fetchRuntimeLatest(game: CatalogGame): Promise<RuntimeRelease> {
  const { publishedAt } = await fetchLatestUe4ss(cfgOf(game).ue4ss);
  // The publishing date is also what ensureRuntime records as releaseId, so the two values can be
  // compared.
  return { releaseId: publishedAt, displayVersion: publishedAt };
}
