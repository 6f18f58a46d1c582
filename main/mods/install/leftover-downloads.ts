import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';

/** The name holds the time at which the download began. */
const ARCHIVE_RE = /^kvr-(?:mod|internal)-(\d+)\.zip/;
/** Of Black Ops III, and of Minecraft's servers. A random ending makes the name unique. */
const FOLDER_RE = /^kvr-(?:cod-zombies|plugin|java)-\w{6}$/;
/** The folder is shared: what is younger may belong to another running build. */
const KEPT_MS = 60 * 60_000;

async function beganAt(folder: string, name: string): Promise<number> {
  if (FOLDER_RE.test(name)) return (await stat(join(folder, name))).mtimeMs;
  return Number(ARCHIVE_RE.exec(name)?.[1]);
}

/** Removes what killed installs left in the temporary folder. */
export async function removeLeftoverDownloads(folder: string, now = Date.now()): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const remove = async (name: string) => {
    if (now - (await beganAt(folder, name)) > KEPT_MS)
      await rm(join(folder, name), { recursive: true, force: true });
  };
  await Promise.all(names.map((name) => remove(name).catch(() => {})));
}
