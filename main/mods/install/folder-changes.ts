import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { pathExists, resolveInside } from '#node/paths.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { RemovalResult } from '#shared/game-setup.ts';
import { forgetFileHash, hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import type { ChangedFile, ChangeJournal } from './change-journal.ts';
import { writeJournal } from './change-journal.ts';
import { newBackupFolder } from './conflict-backups.ts';
import type { FileContent } from './place-files.ts';
import { copyAside, missingFolders, NEW_FILE_SUFFIX, writeBeside } from './place-files.ts';
import { tidyUpLimit } from './tidy-up-limit.ts';
import { settleChanges, undoChanges } from './undo-changes.ts';
import { inPlainWords } from './write-failure.ts';

export interface NewFile {
  /** Relative to the game's folder, with "/". */
  rel: string;
  content: FileContent;
}

export interface WrittenFile {
  rel: string;
  sha256: string;
  /** Something stood there. */
  preexisted: boolean;
  /** Where the copy of the streamer's own content lies, relative to the game's folder. */
  backup?: string;
}

export interface FolderChangesOptions {
  installPath: string;
  /** Whose footprint will name the files. */
  owner: string;
  /** Content that the application wrote earlier needs no copy. */
  isOwnContent: (rel: string, sha256: string) => boolean;
  signal: AbortSignal;
  clock?: Clock;
}

/**
 * Changes files in a game's folder so that everything can be taken back: all new content first lies beside its place,
 * and what is replaced or removed is copied before. A journal on the disk makes that hold for a killed process, too.
 */
export function createFolderChanges(options: FolderChangesOptions) {
  const { installPath, owner, isOwnContent, signal, clock = realClock } = options;
  const backupFolder = newBackupFolder(installPath, clock.now());
  const runFolder = join(installPath, backupFolder);
  const journal: ChangeJournal = { owner, files: [], folders: [] };
  const checkMayTidyUp = tidyUpLimit(signal, clock);

  /** By their place. However often a run writes a file, what stood there at first is what counts. */
  const replaced = new Map<string, WrittenFile>();
  const ours = new Map<string, WrittenFile>();

  async function pathOf(rel: string): Promise<string> {
    const path = await resolveInside(installPath, rel);
    if (path) return path;
    throw new Error(`Refusing to write outside the game folder: ${rel}`);
  }

  /** What to remember of the file that is about to be replaced; `before` is its hash. */
  async function examine(
    rel: string,
    path: string,
    before: string | null,
    isMerge: boolean,
  ): Promise<Omit<WrittenFile, 'sha256'>> {
    const first = replaced.get(path);
    if (first) return first;
    const preexisted = before !== null || (await pathExists(path));
    const isTheirs = preexisted && !isMerge && !(before && isOwnContent(rel, before));
    return { rel, preexisted, ...(isTheirs && { backup: `${backupFolder}/${rel}` }) };
  }

  /**
   * Either all of the files take their places, or `undo` gives back what was there. An edit changes something within a
   * file that isn't the mod's, so that nothing of it is lost.
   */
  async function write(files: readonly NewFile[], { edit = false } = {}): Promise<void> {
    signal.throwIfAborted();
    const paths = new Map<NewFile, string>();
    for (const file of files) paths.set(file, await pathOf(file.rel));
    const earlier = journal.files;
    const rels = files.map(({ rel }) => rel);
    journal.folders.push(...(await missingFolders(installPath, rels)));
    journal.files = [...earlier, ...rels.map((rel) => ({ rel }))];
    await writeJournal(runFolder, journal);

    const changed = new Map<string, WrittenFile>();
    for (const [{ rel, content }, path] of paths) {
      signal.throwIfAborted();
      const sha256 = await writeBeside(path, content, signal).catch(inPlainWords(rel));
      const before = await hashFileAsync(path, { bypassCache: true });
      const isSame = before === sha256;
      const file = { ...(await examine(rel, path, before, edit || isSame)), sha256 };
      if (!edit) ours.set(path, file);
      if (isSame) await rm(path + NEW_FILE_SUFFIX);
      else changed.set(path, file);
    }

    const entries = [...changed.values()].map(({ rel, sha256, backup }): ChangedFile => {
      return { rel, sha256, ...(edit && { edit }), ...(backup && { keepCopy: true }) };
    });
    journal.files = [...earlier, ...entries];
    await writeJournal(runFolder, journal);
    for (const [path, file] of changed) {
      signal.throwIfAborted();
      await takePlace(path, file).catch(inPlainWords(file.rel));
    }
  }

  async function takePlace(path: string, file: WrittenFile): Promise<void> {
    if (file.preexisted && !replaced.has(path)) await copyAside(path, placeOf(runFolder, file.rel), signal);
    await rename(path + NEW_FILE_SUFFIX, path);
    forgetFileHash(path);
    replaced.set(path, file);
  }

  /** Files that go, unless somebody has changed them since. One that is in use stays, and is named. */
  async function remove(files: readonly { rel: string; sha256: string }[]): Promise<RemovalResult> {
    const paths = new Map<string, string>();
    for (const { rel, sha256 } of files) {
      const path = await pathOf(rel);
      if ((await hashFileAsync(path)) === sha256) paths.set(rel, path);
    }
    const result: RemovalResult = { removed: [], failed: [] };
    if (!paths.size) return result;
    journal.files.push(...[...paths.keys()].map((rel) => ({ rel, removed: true })));
    await writeJournal(runFolder, journal);
    for (const [rel, path] of paths) {
      signal.throwIfAborted();
      const copy = placeOf(runFolder, rel);
      try {
        await copyAside(path, copy, signal);
        await rm(path);
        forgetFileHash(path);
        result.removed.push(rel);
      } catch {
        signal.throwIfAborted();
        await rm(copy, { force: true });
        result.failed.push(rel);
      }
    }
    journal.files = journal.files.filter(({ rel, removed }) => !removed || !result.failed.includes(rel));
    if (result.failed.length) await writeJournal(runFolder, journal);
    return result;
  }

  return {
    installPath,
    write,
    remove,
    /** What the mod's footprint will name. */
    writtenFiles: (): WrittenFile[] => [...ours.values()],
    settle: () => settleChanges(installPath, { backupFolder, journal }),
    undo: () => undoChanges(installPath, { backupFolder, journal }, checkMayTidyUp),
  };
}

export type FolderChanges = ReturnType<typeof createFolderChanges>;
