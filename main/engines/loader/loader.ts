import { pathExists } from '#node/paths.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { buildFootprintFilesAsync, placeOf } from '../../mods/ledger/footprint-files.ts';
import { getFootprint, getRuntimeOwner, runtimeFootprintOwner } from '../../mods/ledger/ledgers.ts';
import type { Footprint, RuntimeOwner } from '../../mods/ledger/records.ts';
import { filesByName } from '../../mods/ledger/records.ts';

/** A mod loader in a game's folder. Several mods may share it, so it has records of its own. */
export interface Loader {
  installPath: string;
  runtime: string;
  /** Tell one copy from another. Relative to the game's folder, like all paths of a loader. */
  mainFiles: readonly string[];
}

const hashesOf = (installPath: string, rels: readonly string[]): Promise<(string | null)[]> =>
  Promise.all(rels.map((rel) => hashFileAsync(placeOf(installPath, rel))));

/** Null while a main file is missing. */
export async function fingerprintOf({ installPath, mainFiles }: Loader): Promise<string | null> {
  const hashes = await hashesOf(installPath, mainFiles);
  return mainFiles.length && !hashes.includes(null) ? hashes.join(':') : null;
}

/** Every one of the files is there as it was installed. */
export async function trackedFilesMatch(
  installPath: string,
  rels: readonly string[],
  footprint: Pick<Footprint, 'files'> | null,
): Promise<boolean> {
  const known = filesByName(footprint);
  const hashes = await hashesOf(installPath, rels);
  return rels.every((rel, index) => {
    const sha256 = hashes[index];
    return sha256 !== null && known.get(rel.toLowerCase())?.sha256 === sha256;
  });
}

/** In place of the fingerprint while files that had to go are still there. */
export const CLEANUP_PENDING_FINGERPRINT = 'kvr:cleanup-pending';

/** Its install was cut short: there is no fingerprint before the last file is in its place. */
export const isUnfinished = (owner: RuntimeOwner | null): boolean =>
  Boolean(owner?.managedByUs) && !owner?.fingerprint;

/** What is known of the loader's files. Where their list was lost, the fingerprint still vouches for the main ones. */
export async function loaderFootprint(loader: Loader): Promise<Footprint | null> {
  const { installPath, runtime, mainFiles } = loader;
  const footprint = getFootprint(installPath, runtimeFootprintOwner(runtime));
  const owner = getRuntimeOwner(installPath, runtime);
  if (footprint || !owner?.managedByUs || !owner.fingerprint) return footprint;
  if (owner.fingerprint !== (await fingerprintOf(loader))) return null;
  return { status: 'installed', files: await buildFootprintFilesAsync(installPath, mainFiles), runtime };
}

/**
 * Nobody has put another copy in its place. What is gone doesn't count, nor what has its former content again, so that a
 * removal can be finished later.
 */
export async function isLoaderUnchanged(loader: Loader): Promise<boolean> {
  const { installPath, runtime, mainFiles } = loader;
  const fingerprint = getRuntimeOwner(installPath, runtime)?.fingerprint;
  if (fingerprint === CLEANUP_PENDING_FINGERPRINT) return true;
  if (fingerprint && fingerprint === (await fingerprintOf(loader))) return true;
  const known = filesByName(getFootprint(installPath, runtimeFootprintOwner(runtime)));
  for (const rel of mainFiles) {
    const sha256 = await hashFileAsync(placeOf(installPath, rel));
    const file = known.get(rel.toLowerCase());
    // The copy of what stood there before leaves when it is given back.
    const isGivenBack = file?.backup && !(await pathExists(placeOf(installPath, file.backup)));
    if (sha256 !== null && sha256 !== file?.sha256 && !isGivenBack) return false;
  }
  return true;
}
