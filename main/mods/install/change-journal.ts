import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { readJson, writeJsonAtomic } from '#node/files.ts';
import { CONFLICT_BACKUP_DIR } from './conflict-backups.ts';

const changedFile = z.object({
  /** Relative to the game's folder. */
  rel: z.string(),
  /** Of the new content; absent until all new files are written beside their places. */
  sha256: z.string().optional(),
  /** It is in no footprint. */
  untracked: z.boolean().optional(),
  /** It was removed. */
  removed: z.boolean().optional(),
  /** The old file was the streamer's: its copy is kept after the run. */
  keepCopy: z.boolean().optional(),
});
export type ChangedFile = z.output<typeof changedFile>;

const changeJournal = z.object({
  /** The owner of the footprint that shows whether the changes were completed. */
  owner: z.string(),
  files: z.array(changedFile),
  /** Folders that weren't there before. */
  folders: z.array(z.string()),
});
export type ChangeJournal = z.output<typeof changeJournal>;

const JOURNAL_FILE = 'kvr-changes.json';
const NOTHING_CHANGED: ChangeJournal = { owner: '', files: [], folders: [] };

/** Stored with the copies of the old files. It tells how to roll the changes back after the process was killed. */
export const writeJournal = (runFolder: string, journal: ChangeJournal): Promise<void> =>
  writeJsonAtomic(join(runFolder, JOURNAL_FILE), journal);

/** Closes the run; copies that are to be kept stay. */
export async function removeJournal(runFolder: string): Promise<void> {
  const names = await readdir(runFolder).catch(() => []);
  for (const name of names) if (name.startsWith(JOURNAL_FILE)) await rm(join(runFolder, name));
}

export interface UnfinishedRun {
  /** Relative to the game's folder. */
  backupFolder: string;
  journal: ChangeJournal;
}

async function readRun(installPath: string, backupFolder: string): Promise<UnfinishedRun | null> {
  const runFolder = join(installPath, backupFolder);
  const entries = await readdir(runFolder).catch(() => null);
  if (!entries) return null;
  // Killed while the journal was first written: nothing had been changed yet.
  const isUnfinished = !entries.length || entries.some((name) => name.startsWith(JOURNAL_FILE));
  if (!isUnfinished) return null;
  const content = await readJson(join(runFolder, JOURNAL_FILE)).catch(() => undefined);
  return { backupFolder, journal: changeJournal.safeParse(content).data ?? NOTHING_CHANGED };
}

/** Runs that were neither completed nor rolled back, the newest first. */
export async function listUnfinishedRuns(installPath: string): Promise<UnfinishedRun[]> {
  const names = await readdir(join(installPath, CONFLICT_BACKUP_DIR)).catch(() => []);
  const runs = await Promise.all(names.map((name) => readRun(installPath, `${CONFLICT_BACKUP_DIR}/${name}`)));
  return runs.filter((run) => run !== null).sort((a, b) => (a.backupFolder < b.backupFolder ? 1 : -1));
}
