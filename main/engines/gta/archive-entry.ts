import { Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import type { ArchiveFile } from '#node/archive.ts';

export const readEntry = (file: ArchiveFile): Promise<Buffer> => buffer(Readable.from(file.read()));

/** The one file of that name. `label` says whose archive it is. */
export async function requiredArchiveEntry(
  archive: readonly ArchiveFile[],
  name: string,
  label: string,
): Promise<Buffer> {
  const [file, ...more] = archive.filter((entry) => entry.name.toLowerCase() === name.toLowerCase());
  if (!file) throw new Error(`${label} archive is missing ${name}.`);
  if (more.length) throw new Error(`${label} archive contains duplicate ${name} entries.`);
  return readEntry(file);
}
