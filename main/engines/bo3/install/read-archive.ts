import { crc32 } from 'node:zlib';
import type { Entry, ZipFile } from 'yauzl';
import { getFileNameLowLevel, openPromise } from 'yauzl';
import { errorText } from '#shared/result.ts';

export interface ArchiveEntry {
  /** The raw name from the archive, unchecked. */
  name: string;
  isFolder: boolean;
  /** Of the system that made the archive. */
  attributes: number;
  /** As declared in the archive. */
  size: number;
  /** Throws when the content doesn't match what the archive declares. */
  read(): AsyncIterable<Uint8Array>;
}

const WINDOWS_FOLDER = 0x10;

async function* contentOf(zip: ZipFile, entry: Entry, name: string): AsyncGenerator<Uint8Array> {
  const { uncompressedSize } = entry;
  let size = 0;
  let sum = 0;
  for await (const chunk of (await zip.openReadStreamPromise(entry)) as AsyncIterable<Buffer>) {
    size += chunk.length;
    // A small archive can hold more than any memory or disk does.
    if (size > uncompressedSize) break;
    sum = crc32(chunk, sum);
    yield chunk;
  }
  if (size !== uncompressedSize) {
    throw new Error(`BO3 mod archive entry size did not match its header: ${JSON.stringify(name)}`);
  }
  if (sum !== entry.crc32) throw new Error(`BO3 mod archive entry is damaged: ${JSON.stringify(name)}`);
}

function toEntry(zip: ZipFile, entry: Entry): ArchiveEntry {
  const { generalPurposeBitFlag, fileNameRaw, extraFields, uncompressedSize } = entry;
  const name = getFileNameLowLevel(generalPurposeBitFlag, fileNameRaw, extraFields, true);
  const attributes = entry.externalFileAttributes >>> 0;
  return {
    name,
    isFolder: /[\\/]$/.test(name) || (attributes & WINDOWS_FOLDER) !== 0,
    attributes,
    size: uncompressedSize,
    read: () => contentOf(zip, entry, name),
  };
}

/** Lists an archive with its folders and raw names: this mod's are checked more strictly than others. */
export async function withRawArchive<T>(
  path: string,
  work: (entries: readonly ArchiveEntry[]) => Promise<T>,
): Promise<T> {
  const options = { lazyEntries: true, autoClose: false, decodeStrings: false, validateEntrySizes: false };
  const zip = await openPromise(path, options).catch((error) => {
    throw new Error(`The archive can't be read: ${errorText(error)}`, { cause: error });
  });
  try {
    const entries: ArchiveEntry[] = [];
    for await (const entry of zip.eachEntry()) entries.push(toEntry(zip, entry));
    return await work(entries);
  } finally {
    zip.close();
  }
}
