import { realpath } from 'node:fs/promises';
import { dirname, join, resolve, sep } from 'node:path';

const isInside = (folder: string, path: string) =>
  path === folder || path.startsWith(folder.endsWith(sep) ? folder : folder + sep);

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
  return isInside(await realNearest(resolve(folder)), await realNearest(path)) ? path : null;
}
