import { rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import { completeInstall, gameIdsOnPath, getFootprint, runtimeFootprintOwner } from '../ledger/ledgers.ts';
import { filesByName, ownedFiles } from '../ledger/records.ts';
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

/**
 * Before one of several mods in a folder goes: a file that another one has brought as well is that one's from now on.
 * Else it would go with the first, or come back with the second.
 */
export async function handOverSharedFiles(installPath: string, gameId: string): Promise<void> {
  for (const other of otherModsIn(installPath, gameId)) {
    const [mine, theirs] = [getFootprint(installPath, gameId), getFootprint(installPath, other)];
    if (!mine || !theirs) continue;
    const known = filesByName({ files: ownedFiles(mine) });
    const taken = theirs.files.filter(({ rel }) => known.has(rel.toLowerCase()));
    if (!taken.length) continue;

    const handedOver = await Promise.all(
      taken.map(async ({ rel, sha256 }) => {
        const before = known.get(rel.toLowerCase())?.sha256 ?? sha256;
        const present = await hashFileAsync(placeOf(installPath, rel));
        return { rel, sha256: present === before ? before : sha256, preexisted: false };
      }),
    );
    const staying = theirs.files.filter((file) => !taken.includes(file));
    completeInstall(installPath, other, [...staying, ...handedOver], theirs.runtime);
    const gone = filesByName({ files: taken });
    const left = mine.files.filter(({ rel }) => !gone.has(rel.toLowerCase()));
    completeInstall(installPath, gameId, left, mine.runtime);
    for (const { backup } of taken) {
      if (!backup) continue;
      const copy = placeOf(installPath, backup);
      await rm(copy, { force: true });
      await pruneEmptyDirs(installPath, dirname(copy));
    }
  }
}
