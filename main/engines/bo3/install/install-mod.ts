/*
 * Installs a Black Ops III mod in place of the copy that is there. The game must be closed and an
 * interrupted install settled first, because settling can put folder and ledger back to an earlier
 * state. Next a partial leftover is uninstalled, and only then are the footprint and install
 * record read and passed to installArchive, which does the replacing. A step that throws ends the
 * install, so the result is reached only once installArchive has finished.
 */
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../../../mods/engine-handler.ts';
import { resolveModDownloadUrl } from '../../../mods/install/mod-download.ts';
import { ensureUserWritableInstallPath } from '../../../mods/install/write-access.ts';
import { hashSourceUrl } from '../../../mods/ledger/file-hash.ts';
import { getFootprint, getInstall, setInstall } from '../../../mods/ledger/ledgers.ts';
import type { BlackOps3Machine } from '../machine.ts';
import { cfgOf } from '../profiles.ts';
import { assertBlackOps3GameRoot, assertBlackOps3NotRunning } from './game-root.ts';
import { installArchive } from './install-archive.ts';
import { safeFootprintFiles, validateFootprint } from './prior-footprint.ts';
import { recoverPendingTransaction } from './recover-transaction.ts';
import { isDottedVersion } from './release-content.ts';
import { matchingRuntimeLayout } from './runtime-layout.ts';
import type { ModPlace } from './transaction-paths.ts';
import { uninstall } from './uninstall-mod.ts';

function expectedRuntimeVersion({ modVersion }: CatalogGame): string {
  const version = modVersion?.trim();
  if (isDottedVersion(version)) return version;
  throw new Error('The Black Ops III catalog row must declare a numeric mod version before installation.');
}

/** First removes what an uninstall couldn't: an install replaces a whole mod or none. */
async function finishUninstall(
  machine: BlackOps3Machine,
  { folder, modRoot }: ModPlace,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<void> {
  const left = getFootprint(folder, game.id);
  // Paths become relative to the mod's folder, as the layouts list them: with the 12 characters of
  // 'mods/kelvori' as modRoot, 'mods/kelvori/kvr_event.cfg' is cut at 13 and gives
  // 'kvr_event.cfg'.
  const names = left && safeFootprintFiles(left, modRoot).map(({ rel }) => rel.slice(modRoot.length + 1));
  // Without a footprint, or with a whole layout, there is nothing to clean up; replacing a whole
  // mod is left to installArchive.
  if (!names || matchingRuntimeLayout(names)) return;
  // Read before the uninstall, so that it can be written back whatever that does to the record.
  const record = getInstall(game.id);
  const { failed } = await uninstall(machine, folder, game, signal);
  if (failed.length) throw new Error(fillParams(GAME_FAILURES.notRemoved, { files: failed.join(', ') }));
  // The folder may have been chosen by hand.
  if (record) setInstall(game.id, { ...record, sourceHash: '' });
}

export async function installMod(
  machine: BlackOps3Machine,
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<ModInstallResult> {
  const place = { folder, gameId: game.id, modRoot: cfgOf(game).install.path };
  // Also handed to installArchive, since the game can be started while the archive downloads.
  const assertClosed = () => assertBlackOps3NotRunning(folder, machine);
  assertBlackOps3GameRoot(folder, game);
  await assertClosed();
  await ensureUserWritableInstallPath(folder);
  // The stop signal is tested at each point where the recovery asks whether it may write.
  await recoverPendingTransaction(place, () => signal.throwIfAborted());
  await finishUninstall(machine, place, game, signal);

  const expectedVersion = expectedRuntimeVersion(game);
  const { filesWritten } = await installArchive({
    place,
    url: await resolveModDownloadUrl(game),
    // Signed addresses change each time.
    sourceHash: hashSourceUrl(game.modFileUrl ?? ''),
    expectedVersion,
    priorFootprint: validateFootprint(getFootprint(folder, game.id), place.modRoot),
    priorInstall: getInstall(game.id),
    checkBeforeChange: assertClosed,
    signal,
  });
  return { success: true, filesWritten, reaped: 0, reapFailed: 0 };
}
