import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import { fillParams } from '#shared/text-key.ts';
import type { ModInstallResult } from '../engine-handler.ts';
import { hashSourceUrl } from '../ledger/file-hash.ts';
import { buildFootprintFilesAsync } from '../ledger/footprint-files.ts';
import { clearInstall, completeInstall, getFootprint, getInstall, setInstall } from '../ledger/ledgers.ts';
import type { Footprint, FootprintFile } from '../ledger/records.ts';
import { filesByName, ownedFiles } from '../ledger/records.ts';
import type { FolderChanges, WrittenFile } from './folder-changes.ts';
import { findFormerContent } from './former-content.ts';
import type { ModArchiveOptions } from './mod-archive.ts';
import { installModArchiveHashed } from './mod-archive.ts';
import { resolveModDownloadUrl } from './mod-download.ts';
import { handOverSharedFiles } from './other-mods.ts';
import { contentOfFile } from './place-files.ts';
import { withRecordedChanges } from './recorded-changes.ts';
import { recoverFolder } from './recover-folder.ts';

export interface FootprintedInstall {
  installPath: string;
  game: CatalogGame;
  /** The shared loader that the mod needs. */
  runtime?: string;
  archive?: Omit<ModArchiveOptions, 'signal'>;
  /** Paths that only this mod can use: a file there is ours, whatever the ledgers say. */
  isExclusive: (rel: string) => boolean;
  /**
   * Writes further files of the mod, and its entry in the game's own files. A later failure rolls them back as well.
   */
  afterUnpacking?: (changes: FolderChanges) => Promise<void>;
  signal: AbortSignal;
  clock?: Clock;
}

/** An antivirus may take a file away right after it was written. */
function checkAllThere(written: readonly WrittenFile[], found: readonly FootprintFile[]): void {
  const present = new Map(found.map(({ rel, sha256 }) => [rel, sha256]));
  const lost = written.filter(({ rel, sha256 }) => present.get(rel) !== sha256).map(({ rel }) => rel);
  if (!lost.length) return;
  throw new Error(fillParams(GAME_FAILURES.filesVanished, { files: lost.join(', ') }));
}

/** Records for each written file whose it is, and where the streamer's own content is backed up. */
async function claimFiles(
  { installPath, isExclusive }: FootprintedInstall,
  written: readonly WrittenFile[],
  prior: ReadonlyMap<string, FootprintFile>,
): Promise<FootprintFile[]> {
  const isTheirs = ({ rel, preexisted, shared }: WrittenFile) =>
    shared || (preexisted && prior.get(rel.toLowerCase())?.preexisted !== false && !isExclusive(rel));
  const preexistedRels = new Set(written.filter(isTheirs).map(({ rel }) => rel));
  const rels = written.map(({ rel }) => rel);
  const found = await buildFootprintFilesAsync(installPath, rels, { preexistedRels });
  checkAllThere(written, found);

  const copies = new Map(written.map(({ rel, backup }) => [rel, backup]));
  return found.map((file) => {
    const backup = copies.get(file.rel);
    return file.preexisted && backup ? { ...file, backup } : file;
  });
}

/** Removes what only the last version had: its files, and its entries in the streamer's. */
async function retireLastVersion(
  changes: FolderChanges,
  prior: Footprint | null,
  files: FootprintFile[],
): Promise<RemovalResult> {
  const present = filesByName({ files });
  const dropped = (prior?.files ?? []).filter(({ rel }) => !present.has(rel.toLowerCase()));
  for (const file of dropped) {
    const former = await findFormerContent(changes.installPath, file);
    if (!former) continue;
    await changes.write([{ rel: file.rel, content: contentOfFile(former.copy) }], { untracked: true });
  }
  return changes.remove(ownedFiles({ files: dropped }));
}

/**
 * Installs or updates a mod so that nothing of the streamer's is lost. All or nothing: a failure leaves folder and
 * ledgers as they were.
 */
export async function runFootprintedInstall(install: FootprintedInstall): Promise<ModInstallResult> {
  const { installPath, game, runtime, archive, afterUnpacking, signal, clock = realClock } = install;
  await recoverFolder(installPath);
  await handOverSharedFiles(installPath, game.id);
  const prior = getFootprint(installPath, game.id);
  const priorInstall = getInstall(game.id);
  const url = await resolveModDownloadUrl(game);

  const restoreRecords = () => {
    if (priorInstall) setInstall(game.id, priorInstall);
    else clearInstall(game.id);
  };
  const order = { installPath, owner: game.id, runtime, prior, restoreRecords, signal, clock };
  return withRecordedChanges(order, async (changes) => {
    const { rels } = await installModArchiveHashed(changes, url, { ...archive, signal });
    await afterUnpacking?.(changes);
    const files = await claimFiles(install, changes.writtenFiles(), filesByName(prior));
    const { removed, failed } = await retireLastVersion(changes, prior, files);
    signal.throwIfAborted();
    const stuck = ownedFiles(prior).filter(({ rel }) => failed.includes(rel));
    completeInstall(installPath, game.id, [...files, ...stuck], runtime);
    setInstall(game.id, { path: installPath, sourceHash: hashSourceUrl(game.modFileUrl ?? '') });
    return { success: true, filesWritten: rels.length, reaped: removed.length, reapFailed: failed.length };
  });
}
