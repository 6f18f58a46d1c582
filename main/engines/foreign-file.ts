import { pathExists } from '#node/paths.ts';
import { CONFLICT_TEXTS } from '#shared/games/conflict-texts.ts';
import { hashFileAsync } from '../mods/ledger/file-hash.ts';
import { placeOf } from '../mods/ledger/footprint-files.ts';
import { getFootprint } from '../mods/ledger/ledgers.ts';
import { filesByName } from '../mods/ledger/records.ts';

/** Whether there is somebody else's file in the place of one of the mod's. */
export async function isForeignFile(folder: string, gameId: string, rel: string): Promise<boolean> {
  const path = placeOf(folder, rel);
  if (!(await pathExists(path))) return false;
  const entry = filesByName(getFootprint(folder, gameId)).get(rel.toLowerCase());
  return !entry || entry.preexisted || (await hashFileAsync(path)) !== entry.sha256;
}

/** A mod loader's file that isn't ours. */
export const foreignProxyConflict = (code: string, rel: string, file: string) => ({
  code,
  severity: 'blocking' as const,
  ...CONFLICT_TEXTS.foreignLoader,
  detailParams: { file },
  paths: [rel],
  recoverable: true,
});
