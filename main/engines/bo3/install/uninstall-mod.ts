/*
 * Removes the mod from one copy of the game, using the footprint in the ledger as the list of what
 * may go. Before that it makes sure that the game isn't running and the folder can be written,
 * settles an interrupted install, and brings the recorded hashes up to date. These steps depend on
 * their order, because each works on the state that the one before it left.
 */
import { join } from 'node:path';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { uninstallFootprint } from '../../../mods/install/uninstall-footprint.ts';
import { ensureUserWritableInstallPath } from '../../../mods/install/write-access.ts';
import { matchesMutablePolicy } from '../../../mods/ledger/black-ops-3-content.ts';
import { completeInstall, getFootprint } from '../../../mods/ledger/ledgers.ts';
import type { BlackOps3Machine } from '../machine.ts';
import { cfgOf } from '../profiles.ts';
import { sha256FileAsync } from './durable-files.ts';
import { assertBlackOps3NotRunning } from './game-root.ts';
import { hasRuntimeFiles } from './installed-runtime.ts';
import { cleanManagedHotkey } from './managed-hotkey.ts';
import { safeFootprintFiles } from './prior-footprint.ts';
import { recoverPendingTransaction } from './recover-transaction.ts';
import type { ModPlace } from './transaction-paths.ts';

/** Files that may change while the game is played are still the mod's: records the hashes of their current content. */
async function claimPresentContent({ folder, gameId, modRoot }: ModPlace): Promise<void> {
  // Without a footprint there are no hashes to update.
  const footprint = getFootprint(folder, gameId);
  if (!footprint) return;
  const files = safeFootprintFiles(footprint, modRoot).map(async (file) => {
    const path = join(folder, ...file.rel.split('/'));
    const isInOrder = matchesMutablePolicy(path, file.mutablePolicy);
    // A file that breaks its policy keeps the old hash, so the ledger doesn't take over content
    // that came from elsewhere.
    return isInOrder ? { ...file, sha256: await sha256FileAsync(path) } : file;
  });
  // Waits for all the hashes: if one file can't be read, the ledger stays as it was.
  completeInstall(folder, gameId, await Promise.all(files), footprint.runtime);
}

export async function uninstall(
  machine: BlackOps3Machine,
  folder: string,
  game: CatalogGame,
  signal: AbortSignal,
): Promise<RemovalResult> {
  const place = { folder, gameId: game.id, modRoot: cfgOf(game).install.path };
  await assertBlackOps3NotRunning(folder, machine);
  await ensureUserWritableInstallPath(folder);
  // Comes before the footprint is read, so that the hashes are not taken in the middle of a
  // half-finished install.
  await recoverPendingTransaction(place, () => signal.throwIfAborted());
  await claimPresentContent(place);
  const removal = await uninstallFootprint({
    installPath: folder,
    gameId: game.id,
    isPresent: () => hasRuntimeFiles(join(folder, ...place.modRoot.split('/'))),
    signal,
  });
  // Skipped while files are left over, so the hotkey is cleaned up only after a removal without
  // failures.
  if (!removal.failed.length) await cleanManagedHotkey(folder);
  return removal;
}
