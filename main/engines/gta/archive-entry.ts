import { Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import type { ArchiveFile } from '#node/archive.ts';

export const readEntry = (file: ArchiveFile): Promise<Buffer> => buffer(Readable.from(file.read()));

/** The content of the one file with that name. `label` names the archive in errors. */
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
