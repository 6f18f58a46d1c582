/*
 * Turns a folder into a plain record of names and texts and writes such a record to disk, so that
 * a test can set up or compare a whole tree as one value. Names use "/" on every system: reading
 * replaces the system's separator, and writing splits at "/" again.
 */
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { dirname, join, relative, sep } from 'node:path';

/** Every file below a folder with its text, by its path with "/"; empty folders end in "/". */
export async function filesBelow(folder: string): Promise<Record<string, string>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const found = await Promise.all(
    entries.map(async (entry): Promise<[string, string] | null> => {
      const path = join(entry.parentPath, entry.name);
      const name = relative(folder, path).split(sep).join('/');
      if (entry.isFile()) return [name, await readFile(path, 'utf8')];
      // A folder with something in it gets no entry, since what lies below speaks for it.
      return entry.isDirectory() && !(await readdir(path)).length ? [`${name}/`, ''] : null;
    }),
  );
  // Sorted because the order in which a folder is listed isn't fixed.
  return Object.fromEntries(found.filter((file) => file !== null).sort(([a], [b]) => (a < b ? -1 : 1)));
}

export async function writeFiles(folder: string, files: Readonly<Record<string, string>>): Promise<void> {
  for (const [name, text] of Object.entries(files)) {
    const path = join(folder, ...name.split('/'));
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, text);
  }
}
