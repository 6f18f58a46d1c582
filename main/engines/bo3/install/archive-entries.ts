/*
 * Judges an archive by its listing alone, before any content is read. The entries first pass
 * through validateArchiveEntries, which checks type, path, size and collisions, and its plan then
 * goes to validateBlackOps3RuntimePaths, which compares the files with the known layouts. Each
 * violation throws, so a caller gets a complete plan or none. The read functions are handed on
 * without being called.
 */
import type { OwnedPath } from './archive-paths.ts';
import { validateOwnedArchivePath } from './archive-paths.ts';
import type { ArchiveEntry } from './read-archive.ts';
import { intendedRuntimeLayout, matchingRuntimeLayout } from './runtime-layout.ts';

const MAX_ARCHIVE_ENTRIES = 512;
const MAX_ARCHIVE_FILE_BYTES = 256 * 1024 * 1024;
const MAX_ARCHIVE_TOTAL_BYTES = 512 * 1024 * 1024;

const UNIX_TYPE = 0xf000;
const UNIX_FOLDER = 0x4000;
const UNIX_FILE = 0x8000;
const WINDOWS_REPARSE_POINT = 0x400;

export type PlannedArchiveEntry = OwnedPath & Pick<ArchiveEntry, 'isFolder' | 'size' | 'read'>;

/**
 * The upper 16 bits of the attributes hold a Unix mode, the lower ones the Windows attributes. A
 * type of 0 means that no Unix mode was recorded, and passes. A mode of 0o120777 gives type
 * 0xa000, which is neither file nor folder.
 */
function isLinkLikeEntry({ attributes, isFolder }: Pick<ArchiveEntry, 'attributes' | 'isFolder'>) {
  const type = (attributes >>> 16) & UNIX_TYPE;
  const expected = isFolder ? UNIX_FOLDER : UNIX_FILE;
  return (type !== 0 && type !== expected) || (attributes & WINDOWS_REPARSE_POINT) !== 0;
}

/** Refuses an archive as a whole before anything of it is unpacked. */
export function validateArchiveEntries(
  entries: readonly ArchiveEntry[],
  modRoot: string,
): PlannedArchiveEntry[] {
  if (!entries.length) throw new Error('BO3 mod archive is empty.');
  if (entries.length > MAX_ARCHIVE_ENTRIES) {
    throw new Error(`BO3 mod archive contains too many entries (maximum ${MAX_ARCHIVE_ENTRIES}).`);
  }
  const seen = new Set<string>();
  const files = new Set<string>();
  let total = 0;
  const planned = entries.map((entry): PlannedArchiveEntry => {
    const { name, isFolder, size, read } = entry;
    const refuse = (what: string): never => {
      throw new Error(`BO3 mod archive ${what}: ${JSON.stringify(name)}`);
    };
    if (isLinkLikeEntry(entry)) refuse('contains a link-like entry');
    const owned = validateOwnedArchivePath(name, isFolder, modRoot);
    // Windows ignores case in names, so "zone/a" and "ZONE/a" would be written to the same file.
    const key = owned.path.toLowerCase();
    if (seen.has(key)) refuse('contains a duplicate path');
    seen.add(key);
    if (!isFolder) {
      files.add(key);
      if (!Number.isSafeInteger(size) || size > MAX_ARCHIVE_FILE_BYTES) refuse('entry is too large');
      total += size;
      // Two files of 256 MiB reach the limit exactly and pass; one more byte is refused.
      if (total > MAX_ARCHIVE_TOTAL_BYTES) {
        throw new Error('BO3 mod archive expands beyond the allowed size.');
      }
    }
    return { ...owned, isFolder, size, read };
  });
  // Needs a second pass, since a file may be listed after the entries that lie below it. Only
  // shorter prefixes are looked up, so an entry can't collide with itself: "mods/kelvori/zone/a"
  // checks "mods", "mods/kelvori" and "mods/kelvori/zone".
  for (const { path, parts } of planned) {
    const isBelowFile = parts.some(
      (_, length) => length > 0 && files.has(parts.slice(0, length).join('/').toLowerCase()),
    );
    if (isBelowFile) {
      throw new Error(`BO3 mod archive contains a file/directory path collision: ${JSON.stringify(path)}`);
    }
  }
  return planned;
}

/** Returns which set of files the archive contains. */
export function validateBlackOps3RuntimePaths(
  entries: readonly PlannedArchiveEntry[],
  modRoot: string,
): readonly string[] {
  const start = `${modRoot}/`;
  // Case counts here, unlike in the check of the root: a path under "Mods/Kelvori" keeps its full
  // length and so ends up as unexpected.
  const files = entries
    .filter(({ isFolder }) => !isFolder)
    .map(({ path }) => (path.startsWith(start) ? path.slice(start.length) : path));
  const layout = matchingRuntimeLayout(files);
  if (layout) return layout;
  const intended = intendedRuntimeLayout(files);
  const list = (names: readonly string[]) => names.map((name) => start + name).join(', ') || 'none';
  const missing = list(intended.filter((file) => !files.includes(file)));
  const unexpected = list(files.filter((file) => !intended.includes(file)));
  throw new Error(
    `BO3 mod archive does not match a supported runtime layout (missing: ${missing}; unexpected: ${unexpected}).`,
  );
}
