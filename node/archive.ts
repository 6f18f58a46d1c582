import { createWriteStream } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { crc32 } from 'node:zlib';
import type { Entry, ZipFile } from 'yauzl';
import { openPromise } from 'yauzl';
import { APP_FAILURES } from '#shared/failures/app.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { resolveInside } from './paths.ts';

export interface ArchiveFile {
  /** Relative, with "/" between its parts and without ".", ".." or empty ones. */
  readonly name: string;
  readonly size: number;
  /** May run as a program, where the system asks for that. */
  readonly executable: boolean;
  /** Fails when the content isn't what the archive says it is. */
  read(): AsyncIterable<Uint8Array>;
}

export interface ArchiveOptions {
  /** By default a name that comes twice, in whatever letter case, is refused: Windows would keep one of the two. */
  allowDuplicates?: boolean;
}

const FILE_TYPE = 0xf000;
const SYMBOLIC_LINK = 0xa000;

const isSymlinkZipEntry = ({ externalFileAttributes }: { externalFileAttributes?: unknown }): boolean =>
  typeof externalFileAttributes === 'number' &&
  ((externalFileAttributes >>> 16) & FILE_TYPE) === SYMBOLIC_LINK;

async function* contentOf(zip: ZipFile, entry: Entry): AsyncGenerator<Uint8Array> {
  const stream: Readable = await zip.openReadStreamPromise(entry);
  let sum = 0;
  for await (const chunk of stream as AsyncIterable<Buffer>) {
    sum = crc32(chunk, sum);
    yield chunk;
  }
  if (sum !== entry.crc32) throw new Error(fillParams(APP_FAILURES.archiveDamaged, { file: entry.fileName }));
}

/** The names are checked by the reader, too: absolute ones, drives and ".." are errors. */
async function filesOf(zip: ZipFile, { allowDuplicates = false }: ArchiveOptions): Promise<ArchiveFile[]> {
  const files: ArchiveFile[] = [];
  const seen = new Set<string>();
  for await (const entry of zip.eachEntry()) {
    const { fileName, externalFileAttributes } = entry;
    const name = fileName
      .split('/')
      .filter((part) => part !== '' && part !== '.')
      .join('/');
    if (isSymlinkZipEntry(entry)) {
      throw new Error(`Refusing to extract a symbolic link from the archive: ${name}`);
    }
    // What a Mac adds about each file.
    if (!name || fileName.endsWith('/') || name.startsWith('__MACOSX/')) continue;
    const key = name.toLowerCase();
    if (seen.has(key) && !allowDuplicates) throw new Error(`The archive contains a file twice: ${name}`);
    seen.add(key);
    files.push({
      name,
      size: entry.uncompressedSize,
      executable: ((externalFileAttributes >>> 16) & 0o111) !== 0,
      read: () => contentOf(zip, entry),
    });
  }
  return files;
}

/**
 * Lists a ZIP archive's files and lets the work read them. An archive with anything unsafe in it is refused before the
 * work begins.
 */
export async function withArchive<T>(
  path: string,
  work: (files: readonly ArchiveFile[]) => Promise<T>,
  options: ArchiveOptions = {},
): Promise<T> {
  const zip = await openPromise(path, { lazyEntries: true, autoClose: false }).catch((error) => {
    throw new Error(fillParams(APP_FAILURES.archiveUnreadable, { reason: errorText(error) }), {
      cause: error,
    });
  });
  try {
    return await work(await filesOf(zip, options));
  } finally {
    zip.close();
  }
}

export interface ExtractOptions extends ArchiveOptions {
  dir: string;
  /** Called for each file before it is written. */
  onEntry?: (file: ArchiveFile) => void | Promise<void>;
  signal?: AbortSignal;
}

/** Unpacks into a folder of our own. Files of a game are changed through their own writer, which can take it back. */
export const extractZipSafely = (path: string, { dir, onEntry, signal, ...options }: ExtractOptions) =>
  withArchive(
    path,
    async (files) => {
      await mkdir(dir, { recursive: true });
      for (const file of files) {
        signal?.throwIfAborted();
        const target = await resolveInside(dir, file.name);
        if (!target) throw new Error(`Refusing to extract outside the folder: ${file.name}`);
        await onEntry?.(file);
        await mkdir(dirname(target), { recursive: true });
        const mode = file.executable ? 0o755 : 0o644;
        await pipeline(file.read(), createWriteStream(target, { mode }), { signal });
      }
    },
    options,
  );
