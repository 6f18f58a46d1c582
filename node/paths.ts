import { realpath, stat } from 'node:fs/promises';
import { dirname, join, relative as relativePath, resolve, sep } from 'node:path';

// Windows and macOS take "Game" and "game" for the same folder.
const comparable = (path: string): string =>
  process.platform === 'linux' ? resolve(path) : resolve(path).toLowerCase();

export const samePath = (a: string, b: string): boolean => comparable(a) === comparable(b);

/** Also right for a folder that is the root of a drive. */
export function isBelow(folder: string, path: string): boolean {
  const way = relativePath(comparable(folder), comparable(path));
  return way !== '' && way !== '..' && !way.startsWith(`..${sep}`) && resolve(way) !== way;
}

export const pathExists = (path: string): Promise<boolean> =>
  stat(path).then(
    () => true,
    () => false,
  );

/** The real path of the nearest part that exists; what is yet to be made can't be a link. */
async function realNearest(path: string): Promise<string> {
  try {
    return await realpath(path);
  } catch (error) {
    const parent = dirname(path);
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT' || parent === path) throw error;
    return realNearest(parent);
  }
}

/**
 * A relative path from outside, under the folder. Null for whatever would leave it: absolute paths, drives, "..",
 * links that lead out.
 */
export async function resolveInside(folder: string, relative: string): Promise<string | null> {
  const segments = relative.split(/[\\/]/);
  const unsafe =
    !relative || relative.includes('\0') || /^[\\/]|^[A-Za-z]:/.test(relative) || segments.includes('..');
  if (unsafe) return null;
  const path = resolve(join(folder, ...segments));
  if (!isBelow(folder, path)) return null;
  const [realFolder, real] = await Promise.all([realNearest(resolve(folder)), realNearest(path)]);
  // A new file directly in the folder: what exists of its path is the folder itself.
  return samePath(realFolder, real) || isBelow(realFolder, real) ? path : null;
}
