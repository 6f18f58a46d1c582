import { readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

/** The name holds the time at which the download began. */
const ARCHIVE_RE = /^kvr-(?:mod|internal)-(\d+)\.zip/;
/** The folder is shared: a younger archive may belong to another running build. */
const KEPT_MS = 60 * 60_000;

/** Removes the archives that killed installs left in the temporary folder. */
export async function removeLeftoverDownloads(folder: string, now = Date.now()): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const old = names.filter((name) => now - Number(ARCHIVE_RE.exec(name)?.[1]) > KEPT_MS);
  await Promise.all(old.map((name) => rm(join(folder, name), { force: true }).catch(() => {})));
}
