import { rm } from 'node:fs/promises';
import type { FolderChanges } from '../../mods/install/folder-changes.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import type { Il2cppStamp } from './il2cpp-stamp.ts';
import {
  currentIl2cppStamp,
  formatIl2cppStamp,
  GENERATED_FOLDERS,
  listUnpackedUnityLibs,
  readIl2cppStamp,
  STAMP_FILE,
  stampsDiffer,
} from './il2cpp-stamp.ts';

/** Deletes what the loader generated; it is generated again at the game's next start. */
export async function wipeIl2cppGenerated(installPath: string, signal: AbortSignal): Promise<void> {
  for (const rel of GENERATED_FOLDERS) {
    signal.throwIfAborted();
    await rm(placeOf(installPath, rel), { recursive: true, force: true });
  }
  for (const rel of await listUnpackedUnityLibs(installPath)) {
    signal.throwIfAborted();
    await rm(placeOf(installPath, rel)).catch(() => {});
  }
}

async function removeGenerated(changes: FolderChanges): Promise<void> {
  const { installPath } = changes;
  for (const rel of GENERATED_FOLDERS) await changes.removeFolder(rel);
  const libraries = await listUnpackedUnityLibs(installPath);
  const hashes = await Promise.all(libraries.map((rel) => hashFileAsync(placeOf(installPath, rel))));
  await changes.remove(libraries.map((rel, index) => ({ rel, sha256: hashes[index] ?? '' })));
}

/**
 * Runs after the mod's files are written. Updates the stamp, which the archive may bring itself, and deletes the
 * generated interop files when they are stale.
 */
export async function renewInterop(changes: FolderChanges, previous: Il2cppStamp | null): Promise<void> {
  const { installPath } = changes;
  const isBrought = changes.writtenFiles().some(({ rel }) => rel.toLowerCase() === STAMP_FILE.toLowerCase());
  const present = await readIl2cppStamp(installPath);
  const next = isBrought && present ? present : await currentIl2cppStamp(installPath, present);
  if (!next) return;
  if (!isBrought || !present) {
    await changes.write([{ rel: STAMP_FILE, content: [Buffer.from(formatIl2cppStamp(next))] }]);
  }
  if (stampsDiffer(previous, next)) await removeGenerated(changes);
}
