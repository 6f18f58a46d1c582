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
  /** The files that identify a copy of the loader. Relative to the game's folder, like all paths of a loader. */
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

/** Replaces the fingerprint while files that should have been removed are still there. */
export const CLEANUP_PENDING_FINGERPRINT = 'kvr:cleanup-pending';

/** Its install was interrupted: the fingerprint is written last. */
export const isUnfinished = (owner: RuntimeOwner | null): boolean =>
  Boolean(owner?.managedByUs) && !owner?.fingerprint;

/**
 * The loader's footprint. If it was lost, it is rebuilt for the main files, provided that they match the fingerprint.
 */
export async function loaderFootprint(loader: Loader): Promise<Footprint | null> {
  const { installPath, runtime, mainFiles } = loader;
  const footprint = getFootprint(installPath, runtimeFootprintOwner(runtime));
  const owner = getRuntimeOwner(installPath, runtime);
  if (footprint || !owner?.managedByUs || !owner.fingerprint) return footprint;
  if (owner.fingerprint !== (await fingerprintOf(loader))) return null;
  return { status: 'installed', files: await buildFootprintFilesAsync(installPath, mainFiles), runtime };
}

/**
 * False when somebody has put another copy in its place. Missing and restored files don't count, so that a removal can
 * be finished later.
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
    // The backup is gone once it has been restored.
    const isGivenBack = file?.backup && !(await pathExists(placeOf(installPath, file.backup)));
    if (sha256 !== null && sha256 !== file?.sha256 && !isGivenBack) return false;
  }
  return true;
}
