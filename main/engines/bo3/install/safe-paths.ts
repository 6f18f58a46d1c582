import type { Stats } from 'node:fs';
import { lstatSync, mkdirSync, readdirSync, realpathSync } from 'node:fs';
import { join, relative, resolve, sep } from 'node:path';
import { isBelow, samePath } from '#node/paths.ts';

// Only a few paths are checked each time, so these may be synchronous.

export function lstatOrNull(path: string): Stats | null {
  try {
    return lstatSync(path);
  } catch {
    return null;
  }
}

const isWithin = (root: string, path: string): boolean => samePath(root, path) || isBelow(root, path);

/** Each part of the way from the root to the target. */
function pathsTowards(root: string, target: string): string[] {
  const parts = relative(resolve(root), resolve(target)).split(sep).filter(Boolean);
  return parts.map((_, index) => join(root, ...parts.slice(0, index + 1)));
}

/** False for a hard link, where a change would also show under the other name. */
export const isPlainFile = (status: Stats): boolean => status.isFile() && status.nlink <= 1;

/** Refuses links on the path to a file or folder of the game. Parts that don't exist yet can't be links. */
export function assertSafeExistingPath(root: string, target: string, kind: 'file' | 'folder'): void {
  if (!isWithin(root, target)) throw new Error('BO3 installer path escaped the game root.');
  const realRoot = realpathSync(root);
  const paths = pathsTowards(root, target);
  for (const path of paths) {
    const status = lstatOrNull(path);
    if (!status) return;
    if (status.isSymbolicLink()) throw new Error(`BO3 installer refuses a link/reparse path: ${path}`);
    if (kind === 'file' && path === paths.at(-1)) {
      if (!status.isFile()) throw new Error(`BO3 installer refuses a non-regular destination: ${path}`);
      if (!isPlainFile(status)) throw new Error(`BO3 installer refuses a hard-linked destination: ${path}`);
    } else if (!status.isDirectory()) {
      throw new Error(`BO3 installer expected a directory but found a file: ${path}`);
    }
    if (!isWithin(realRoot, realpathSync(path))) {
      throw new Error(`BO3 installer path resolves outside the game root: ${path}`);
    }
  }
}

function assertPlainFolder(path: string): void {
  if (lstatOrNull(path)?.isDirectory()) return;
  throw new Error(`BO3 installer refuses a non-directory or link path: ${path}`);
}

/** Creates the folder and its parents. */
export function ensureSafeDirectory(root: string, target: string): void {
  if (!isWithin(root, target)) throw new Error('BO3 installer directory escaped the game root.');
  for (const path of pathsTowards(root, target)) {
    if (!lstatOrNull(path)) mkdirSync(path);
    assertPlainFolder(path);
  }
}

/** A path as it is spelled on the disk. */
export function findCaseInsensitiveDescendant(root: string, parts: readonly string[]): string | null {
  let path = resolve(root);
  for (const [index, part] of parts.entries()) {
    if (!lstatOrNull(path)) return null;
    if (index > 0) assertPlainFolder(path);
    const found = readdirSync(path).filter((name) => name.toLowerCase() === part.toLowerCase());
    if (found.length > 1) {
      throw new Error(`BO3 installer found an ambiguous case-insensitive path below ${path}.`);
    }
    if (!found[0]) return null;
    path = join(path, found[0]);
  }
  return path;
}
