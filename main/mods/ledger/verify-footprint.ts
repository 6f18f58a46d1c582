import { getEngineHost } from '../engine-host.ts';
import { matchesMutablePolicy } from './black-ops-3-content.ts';
import { hashFileAsync } from './file-hash.ts';
import { placeOf } from './footprint-files.ts';
import { ledgersIn } from './ledgers.ts';
import { ownedFiles } from './records.ts';

export type FootprintVerification = {
  /** The game has an install record. */
  installed: boolean;
  hasFootprint: boolean;
  ownedFileCount: number;
  modifiedFiles: string[];
  missingFiles: string[];
};

/** Compares a game's mod on the disk with what was installed. */
export async function verifyFootprint(
  gameId: string,
  folder: string = getEngineHost().appDataDir(),
): Promise<FootprintVerification> {
  const ledgers = ledgersIn(() => folder);
  const install = ledgers.getInstall(gameId);
  const footprint = install && ledgers.getFootprint(install.path, gameId);
  const found: FootprintVerification = {
    installed: install !== null,
    hasFootprint: Boolean(footprint),
    ownedFileCount: 0,
    modifiedFiles: [],
    missingFiles: [],
  };
  if (!install || !footprint) return found;
  for (const { rel, sha256, mutablePolicy } of ownedFiles(footprint)) {
    found.ownedFileCount++;
    const path = placeOf(install.path, rel);
    const digest = await hashFileAsync(path);
    if (digest === null) found.missingFiles.push(rel);
    else if (digest !== sha256 && !matchesMutablePolicy(path, mutablePolicy)) found.modifiedFiles.push(rel);
  }
  return found;
}
