/*
 * Tells the state of the mod from its files on disk, without the ledger. One function builds the
 * folder's path; the others take a folder and give its version or whether a whole layout is there.
 * A missing file counts as absent instead of throwing.
 */
import { lstat, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { cfgOf } from '../profiles.ts';
import { BLACK_OPS_3_KNOWN_RUNTIME_FILES, intendedRuntimeLayout, VERSION_FILE } from './runtime-layout.ts';
import { isPlainFile } from './safe-paths.ts';

/** The mod's folder in this copy of the game. */
export const modRoot = (folder: string, game: CatalogGame): string =>
  join(folder, ...cfgOf(game).install.path.split('/'));

export const readInstalledVersion = async (root: string): Promise<string | null> =>
  (await readFile(join(root, VERSION_FILE), 'utf8').catch(() => '')).trim() || null;

/** Whether the mod is complete: it doesn't work without all of its files. */
export async function hasRuntimeFiles(root: string): Promise<boolean> {
  const files = await Promise.all(
    [...BLACK_OPS_3_KNOWN_RUNTIME_FILES].map(async (file) => {
      // lstat doesn't follow links, so a link is judged as itself and not by its target.
      const status = await lstat(join(root, file)).catch(() => null);
      return status && isPlainFile(status) && status.size > 0 ? file : null;
    }),
  );
  const present = files.filter((file) => file !== null);
  // The files found decide which layout is meant, and then none of that layout may be lacking.
  return intendedRuntimeLayout(present).every((file) => present.includes(file));
}
