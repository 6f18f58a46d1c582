import { rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import { completeInstall, gameIdsOnPath, getFootprint, runtimeFootprintOwner } from '../ledger/ledgers.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { filesByName } from '../ledger/records.ts';
import { pruneEmptyDirs } from '../ledger/remove-owned-files.ts';

/** The other games whose mods are in this folder. */
export const otherModsIn = (installPath: string, gameId: string): string[] =>
  gameIdsOnPath(installPath).filter((id) => id !== gameId && !id.startsWith(runtimeFootprintOwner('')));

/** Whether any of these plugins came neither from us nor with a loader of ours: its mod needs the loader, too. */
export function hasForeignPlugin(installPath: string, plugins: readonly string[]): boolean {
  const files = gameIdsOnPath(installPath).flatMap((id) => getFootprint(installPath, id)?.files ?? []);
  const known = filesByName({ files });
  return plugins.some((rel) => !known.has(rel.toLowerCase()));
}

/** The hash of what was in the file's place before the mod; null when there was nothing. */
async function findContentBelow(installPath: string, file: FootprintFile): Promise<string | null> {
  if (file.backup) return hashFileAsync(placeOf(installPath, file.backup));
  return file.preexisted ? file.sha256 : null;
}

/**
 * For a folder with several mods, before one is removed or replaced. Where another mod has replaced its file, or
 * brought the same one, that mod takes over the file and the backup to restore in the end.
 */
export async function handOverSharedFiles(installPath: string, gameId: string): Promise<void> {
  for (const other of otherModsIn(installPath, gameId)) {
    const [mine, theirs] = [getFootprint(installPath, gameId), getFootprint(installPath, other)];
    if (!mine || !theirs) continue;
    const theirFiles = filesByName(theirs);
    const given = new Set<FootprintFile>();
    const successors = new Map<FootprintFile, FootprintFile>();
    for (const file of mine.files) {
      const theirFile = theirFiles.get(file.rel.toLowerCase());
      if (!theirFile) continue;
      const isReplaced = (await findContentBelow(installPath, theirFile)) === file.sha256;
      const isNeeded = !file.preexisted && (!theirFile.preexisted || theirFile.sha256 === file.sha256);
      if (isReplaced || isNeeded) given.add(file);
      // The streamer's own file needs no successor: the other mod restores it as it is.
      const isStreamers = file.preexisted && !file.backup;
      if (isReplaced && !isStreamers) {
        const { preexisted, backup } = file;
        successors.set(theirFile, { ...theirFile, preexisted, backup });
      } else if (isNeeded && (await hashFileAsync(placeOf(installPath, file.rel))) === file.sha256) {
        // Theirs may have been gone when mine came.
        successors.set(theirFile, { ...theirFile, sha256: file.sha256 });
      }
    }
    if (!given.size) continue;
    const successorOf = (file: FootprintFile) => successors.get(file) ?? file;
    completeInstall(installPath, other, theirs.files.map(successorOf), theirs.runtime);
    const left = mine.files.filter((file) => !given.has(file));
    completeInstall(installPath, gameId, left, mine.runtime);
    for (const [{ backup }, successor] of successors) {
      if (!backup || backup === successor.backup) continue;
      const copy = placeOf(installPath, backup);
      await rm(copy, { force: true });
      await pruneEmptyDirs(installPath, dirname(copy));
    }
  }
}
