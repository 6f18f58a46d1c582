import type { FileHandle } from 'node:fs/promises';
import { open } from 'node:fs/promises';

/** How much of a file is read first; all of it, when it isn't a Windows program. */
const NON_PE_SCAN_BYTES = 16_384;
const MAX_RESOURCE_BYTES = 8 * 1024 * 1024;
const SECTION_ENTRY_BYTES = 40;
/** Where the data directories begin within the optional header, by its magic number. */
const DIRECTORIES_AT: ReadonlyMap<number, number> = new Map([
  [0x10b, 96],
  [0x20b, 112],
]);

async function readAt(file: FileHandle, position: number, length: number): Promise<Buffer> {
  const { buffer, bytesRead } = await file.read(Buffer.alloc(length), 0, length, position);
  return buffer.subarray(0, bytesRead);
}

/** The section that holds the version, as it stands in the file. */
async function readResources(file: FileHandle): Promise<Buffer | null> {
  const dos = await readAt(file, 0, 64);
  if (dos.length < 64) return null;
  const peAt = dos.readUInt32LE(60);
  const pe = await readAt(file, peAt, 264);
  if (pe.length < 24 || pe.toString('latin1', 0, 4) !== 'PE\0\0') return null;
  const sectionCount = pe.readUInt16LE(6);
  const optionalBytes = pe.readUInt16LE(20);
  const directoriesAt = DIRECTORIES_AT.get(pe.readUInt16LE(24));
  if (directoriesAt === undefined) return null;
  const resourceAt = 24 + directoriesAt + 16;
  const resourceBytes = pe.readUInt32LE(resourceAt + 4);
  if (!pe.readUInt32LE(resourceAt) || !resourceBytes) return null;

  const table = await readAt(file, peAt + 24 + optionalBytes, sectionCount * SECTION_ENTRY_BYTES);
  for (let at = 0; at + SECTION_ENTRY_BYTES <= table.length; at += SECTION_ENTRY_BYTES) {
    if (table.toString('latin1', at, at + 8).replace(/\0+$/, '') !== '.rsrc') continue;
    const bytes = Math.min(table.readUInt32LE(at + 16), resourceBytes + 4096, MAX_RESOURCE_BYTES);
    const position = table.readUInt32LE(at + 20);
    return bytes && position ? readAt(file, position, bytes) : null;
  }
  return null;
}

/** A string of the version resource: its value follows the name, aligned to four bytes. */
function versionString(bytes: Buffer, name: string): string | null {
  const key = Buffer.from(`${name}\0`, 'utf16le');
  const found = bytes.indexOf(key);
  if (found < 0) return null;
  const start = Math.ceil((found + key.length) / 4) * 4;
  const [value = ''] = bytes.subarray(start).toString('utf16le').split('\0', 1);
  return value.trim() || null;
}

/** The product version that a Windows program or library states; null when there is none to be read. */
export async function readPeProductVersion(path: string): Promise<string | null> {
  let file: FileHandle | undefined;
  try {
    file = await open(path);
    const start = await readAt(file, 0, NON_PE_SCAN_BYTES);
    if (start.length < 2) return null;
    const bytes = start.toString('latin1', 0, 2) === 'MZ' ? await readResources(file) : start;
    return bytes && (versionString(bytes, 'ProductVersion') ?? versionString(bytes, 'FileVersion'));
  } catch {
    return null;
  } finally {
    await file?.close();
  }
}
