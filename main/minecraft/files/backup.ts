/*
 * Packs a server's worlds into a dated ZIP in its backup folder and returns the path. The files
 * are all listed first, then streamed into a name ending in '.part', which is renamed only once
 * the archive is complete. A '.zip' made here is therefore a finished backup, and what an
 * interrupted run left is cleared by the next one.
 */
import type { ReadStream, Stats } from 'node:fs';
import { createReadStream, createWriteStream } from 'node:fs';
import { mkdir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { ZipFile } from 'yazl';
import { renameWhenFree } from '#node/files.ts';
import { pathExists, samePath } from '#node/paths.ts';
import { filterAsync, isDirectory } from './disk.ts';
import { BACKUPS_DIR, DEFAULT_LEVEL, isPlainLevelName, worldFolders } from './levels.ts';

/**
 * Matches the names from `freeArchivePath` with '.part' added, such as
 * '2026-03-02T18-00-00-000Z-2.zip.part', so other files in the folder are left alone.
 */
const UNFINISHED = /^\d{4}-[\dT-]+Z(-\d+)?\.zip\.part$/;
/** Region files, nearly all of a world, are compressed already. */
const isCompressed = (rel: string): boolean => rel.endsWith('.mca');

type Entry = { rel: string; stats: Stats };

/** Files and empty folders. Links are followed: a world may lie on another drive. */
async function* entriesBelow(serverDir: string, rel: string): AsyncGenerator<Entry> {
  const stats = await stat(join(serverDir, rel));
  const names = stats.isDirectory() ? await readdir(join(serverDir, rel)) : [];
  if (!names.length) yield { rel, stats };
  // Joined with '/' on every platform, because `rel` is also the name inside the archive.
  for (const name of names) yield* entriesBelow(serverDir, `${rel}/${name}`);
}

/** Streams one file at a time; the archive turns ZIP64 where sizes ask for it. */
async function writeArchive(serverDir: string, folders: readonly string[], path: string): Promise<void> {
  const entries: Entry[] = [];
  for (const folder of folders)
    for await (const entry of entriesBelow(serverDir, folder)) entries.push(entry);

  const zip = new ZipFile();
  const output = createWriteStream(path, { flush: true });
  const written = pipeline(zip.outputStream, output);
  // Errors of the ZIP and of source files don't pass through the pipeline by themselves.
  // Destroying the output makes `written` reject with them.
  const abort = (error: Error) => output.destroy(error);
  const reading = new Set<ReadStream>();
  zip.on('error', abort);
  for (const { rel, stats } of entries) {
    const { size } = stats;
    // A ZIP archive has no time before 1970, but Windows shows 1601 for files that never got one.
    const mtime = new Date(Math.max(0, stats.mtimeMs));
    if (stats.isDirectory()) zip.addEmptyDirectory(rel, { mtime });
    if (!stats.isFile()) continue;
    // A file is opened only when its turn comes, so a large world doesn't hold thousands open.
    // yazl reports an error when the bytes read differ from `size`, so a file that changes length
    // meanwhile fails the backup.
    zip.addReadStreamLazy(rel, { size, mtime, compress: !isCompressed(rel) }, (provide) => {
      const file = createReadStream(join(serverDir, rel)).on('error', abort);
      reading.add(file.on('close', () => reading.delete(file)));
      provide(null, file);
    });
  }
  zip.end();
  // After a failure a source file may still be open, and its handle would outlive the backup.
  await written.finally(() => {
    for (const file of reading) file.destroy();
  });
}

async function listWorlds(serverDir: string, levelName: string): Promise<string[]> {
  const byPrefix = (await readdir(serverDir)).filter((name) => name.startsWith(DEFAULT_LEVEL));
  // For the level 'world' the prefix search has found these folders already; without the filter
  // they would be archived twice.
  const ofLevel = worldFolders(levelName).filter(
    (name) => !byPrefix.some((other) => samePath(join(serverDir, other), join(serverDir, name))),
  );
  return filterAsync([...byPrefix, ...ofLevel], (name) => isDirectory(join(serverDir, name)));
}

async function freeArchivePath(folder: string, now: number): Promise<string> {
  const stamp = new Date(now).toISOString().replace(/[:.]/g, '-');
  // A second backup within the same millisecond gets '-2' after its stamp.
  for (let number = 1; ; number++) {
    const path = join(folder, number === 1 ? `${stamp}.zip` : `${stamp}-${number}.zip`);
    if (!(await pathExists(path))) return path;
  }
}

/** Archives the level and every folder that begins with "world". Null when there is no world. */
export async function backupWorlds(
  serverDir: string,
  levelName: string,
  now: number,
): Promise<string | null> {
  if (!isPlainLevelName(levelName)) throw new Error(`Unsafe world folder name: ${levelName}`);
  const worlds = await listWorlds(serverDir, levelName);
  if (!worlds.length) return null;

  const folder = join(serverDir, BACKUPS_DIR);
  await mkdir(folder, { recursive: true });
  // This would also delete the partial file of a backup still running, so two must not run at once
  // for one server.
  for (const name of await readdir(folder)) if (UNFINISHED.test(name)) await rm(join(folder, name));
  const path = await freeArchivePath(folder, now);
  const part = `${path}.part`;
  try {
    await writeArchive(serverDir, worlds, part);
    await renameWhenFree(part, path);
  } catch (error) {
    // A failed cleanup is ignored, so that the caller gets the error that stopped the backup.
    await rm(part, { force: true }).catch(() => {});
    throw error;
  }
  return path;
}
