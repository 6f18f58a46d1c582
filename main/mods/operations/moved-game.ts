import { dirname } from 'node:path';
import { pathExists, samePath } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { otherModsIn } from '../install/other-mods.ts';
import { hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import { gameIdsOnPath, getFootprint, getInstallPath, moveRecords } from '../ledger/ledgers.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { ownedFiles } from '../ledger/records.ts';

async function isAnyThere(folder: string, files: readonly FootprintFile[]): Promise<boolean> {
  for (const { rel } of files) if (await pathExists(placeOf(folder, rel))) return true;
  return false;
}

/** In a game that was installed anew, other mods may have brought files of the same names. */
async function isAnyOurs(folder: string, files: readonly FootprintFile[]): Promise<boolean> {
  for (const { rel, sha256 } of files)
    if ((await hashFileAsync(placeOf(folder, rel))) === sha256) return true;
  return false;
}

const filesRecordedIn = (folder: string, owners = gameIdsOnPath(folder)): FootprintFile[] =>
  owners.flatMap((owner) => getFootprint(folder, owner)?.files ?? []);

/** Where a store or the streamer has moved a game with its mod, the records follow. */
export async function followGame(gameId: string, folder: string): Promise<void> {
  const former = getInstallPath(gameId);
  if (!former || samePath(former, folder)) return;
  const recorded = filesRecordedIn(former);
  // Another copy with a mod of its own: the first one's drive may only be unplugged.
  if (recorded.length && getFootprint(folder, gameId) && !(await pathExists(dirname(former)))) return;
  // After a killed move only the install record is left behind.
  const files = ownedFiles({ files: recorded.length ? recorded : filesRecordedIn(folder) });
  if ((await isAnyOurs(folder, files)) && !(await isAnyThere(former, files))) moveRecords(former, folder);
}

/**
 * The recorded folder of a game that isn't found any more, while files of its mod are there: a store removes only its
 * own files. Nothing but an uninstall may work in it.
 */
export async function findModLeftBehind({ id }: Pick<CatalogGame, 'id'>): Promise<string | null> {
  const folder = getInstallPath(id);
  if (!folder) return null;
  // A loader that no other mod needs is left over, too.
  const owners = otherModsIn(folder, id).length ? [id] : gameIdsOnPath(folder);
  return (await isAnyThere(folder, filesRecordedIn(folder, owners))) ? folder : null;
}
