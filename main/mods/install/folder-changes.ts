import { mkdir, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { renameWhenFree, SCANNED_WAITS_MS } from '#node/files.ts';
import { pathExists, resolveInside } from '#node/paths.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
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
  /** There was a file before. */
  preexisted: boolean;
  /** The streamer's file, to which the mod has added something. */
  shared?: boolean;
  /** The backup of the streamer's own content, relative to the game's folder. */
  backup?: string;
}

export interface WriteOptions {
  /** The files are the streamer's, and only get something added. They never count as the mod's. */
  shared?: boolean;
  /** The files go into no footprint: nothing of the mod is in them, and nothing of theirs is lost. */
  untracked?: boolean;
}

export interface FolderChangesOptions {
  installPath: string;
  /** The owner of the footprint that will list the files. */
  owner: string;
  /** Recognises content that the application wrote there earlier: it needs no copy. */
  knownContent: (rel: string, sha256: string) => Pick<WrittenFile, 'backup'> | undefined;
  signal: AbortSignal;
  clock?: Clock;
}

/**
 * Changes files in a game's folder so that everything can be rolled back: all new content is first written beside its
 * place, and what is replaced or removed is copied before. With a journal on the disk this also works after the process
 * was killed.
 */
export function createFolderChanges(options: FolderChangesOptions) {
  const { installPath, owner, knownContent, signal, clock = realClock } = options;
  const backupFolder = newBackupFolder(installPath, clock.now());
  const runFolder = join(installPath, backupFolder);
  const journal: ChangeJournal = { owner, files: [], folders: [] };
  const checkMayTidyUp = tidyUpLimit(signal, clock);

  /** Keyed by path. When a run writes a file several times, its first content is the one to restore. */
  const replaced = new Map<string, WrittenFile>();
  const ours = new Map<string, WrittenFile>();

  const note = () => writeJournal(runFolder, journal).catch(inPlainWords(backupFolder));

  async function pathOf(rel: string): Promise<string> {
    const path = await resolveInside(installPath, rel);
    if (path) return path;
    throw new Error(`Refusing to write outside the game folder: ${rel}`);
  }

  /** What to record of the file that is about to be replaced. */
  async function examine(
    rel: string,
    path: string,
    before: string | null,
    losesNothing: boolean,
  ): Promise<Omit<WrittenFile, 'sha256'>> {
    const first = replaced.get(path);
    if (first) return first;
    const preexisted = before !== null || (await pathExists(path));
    const known = before === null ? undefined : knownContent(rel, before);
    if (known) return { rel, preexisted, ...(known.backup && { backup: known.backup }) };
    return { rel, preexisted, ...(preexisted && !losesNothing && { backup: `${backupFolder}/${rel}` }) };
  }

  /** Puts all of the files into their places. After a failure `undo` restores what was there. */
  async function write(files: readonly NewFile[], options: WriteOptions = {}): Promise<void> {
    const { shared, untracked = false } = options;
    signal.throwIfAborted();
    const paths = new Map<NewFile, string>();
    for (const file of files) paths.set(file, await pathOf(file.rel));
    const earlier = journal.files;
    const rels = files.map(({ rel }) => rel);
    journal.folders.push(...(await missingFolders(installPath, rels)));
    journal.files = [...earlier, ...rels.map((rel) => ({ rel }))];
    await note();

    const changed = new Map<string, WrittenFile>();
    for (const [{ rel, content }, path] of paths) {
      signal.throwIfAborted();
      const sha256 = await writeBeside(path, content, signal).catch(inPlainWords(rel));
      const before = await hashFileAsync(path, { bypassCache: true });
      const isSame = before === sha256;
      const file = { ...(await examine(rel, path, before, untracked || isSame)), sha256 };
      if (!untracked) ours.set(path, shared ? { ...file, shared } : file);
      if (isSame) await rm(path + NEW_FILE_SUFFIX);
      else changed.set(path, file);
    }

    const entries = [...changed.values()].map(({ rel, sha256, backup }): ChangedFile => {
      const keepCopy = backup?.startsWith(`${backupFolder}/`);
      return { rel, sha256, ...(untracked && { untracked }), ...(keepCopy && { keepCopy }) };
    });
    journal.files = [...earlier, ...entries];
    await note();
    for (const [path, file] of changed) {
      signal.throwIfAborted();
      await takePlace(path, file).catch(inPlainWords(file.rel));
    }
  }

  async function takePlace(path: string, file: WrittenFile): Promise<void> {
    if (file.preexisted && !replaced.has(path)) await copyAside(path, placeOf(runFolder, file.rel), signal);
    await renameWhenFree(path + NEW_FILE_SUFFIX, path, SCANNED_WAITS_MS);
    forgetFileHash(path);
    replaced.set(path, file);
  }

  /** Removes files, unless somebody has changed them since. Those in use are returned as failed. */
  async function remove(files: readonly { rel: string; sha256: string }[]): Promise<RemovalResult> {
    const paths = new Map<string, string>();
    for (const { rel, sha256 } of files) {
      const path = await pathOf(rel);
      if ((await hashFileAsync(path)) === sha256) paths.set(rel, path);
    }
    const result: RemovalResult = { removed: [], failed: [] };
    if (!paths.size) return result;
    journal.files.push(...[...paths.keys()].map((rel) => ({ rel, removed: true })));
    await note();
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
    if (result.failed.length) await note();
    return result;
  }

  /** Removes a folder of generated files as a whole. */
  async function removeFolder(rel: string): Promise<void> {
    const path = await pathOf(rel);
    if (!(await pathExists(path))) return;
    journal.files.push({ rel, removed: true });
    await note();
    signal.throwIfAborted();
    const aside = placeOf(runFolder, rel);
    await mkdir(dirname(aside), { recursive: true });
    await renameWhenFree(path, aside).catch(inPlainWords(rel));
  }

  return {
    installPath,
    write,
    remove,
    removeFolder,
    /** The files for the mod's footprint. */
    writtenFiles: (): WrittenFile[] => [...ours.values()],
    settle: () => settleChanges(installPath, { backupFolder, journal }),
    undo: () => undoChanges(installPath, { backupFolder, journal }, checkMayTidyUp),
  };
}

export type FolderChanges = ReturnType<typeof createFolderChanges>;
