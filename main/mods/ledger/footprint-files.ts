import { join } from 'node:path';
import { mapLimited } from '#shared/async.ts';
import { forgetFileHash, HASH_CONCURRENCY, hashFile, hashFileAsync } from './file-hash.ts';
import type { Footprint, FootprintFile } from './records.ts';
import { ownedFiles } from './records.ts';

/** A path of a ledger under its install folder. */
export const placeOf = (installPath: string, rel: string): string => join(installPath, ...rel.split('/'));

type Rels = ReadonlySet<string>;
const NONE: Rels = new Set();

export interface BuildOptions {
  /** Files that were there before. */
  preexistedRels?: Rels;
  /** Those of them that were ours already. */
  inheritedRels?: Rels;
}

const ordered = (rels: readonly string[]): string[] => [...new Set(rels)].sort();

const toFiles = (
  rels: readonly string[],
  hashes: readonly (string | null)[],
  { preexistedRels = NONE, inheritedRels = NONE }: BuildOptions,
): FootprintFile[] =>
  rels.flatMap((rel, index) => {
    const sha256 = hashes[index];
    const preexisted = preexistedRels.has(rel) && !inheritedRels.has(rel);
    return sha256 ? [{ rel, sha256, preexisted }] : [];
  });

/** Freshly written files, each with its hash. What can't be read is left out; the caller compares counts. */
export async function buildFootprintFilesAsync(
  installPath: string,
  rels: readonly string[],
  options: BuildOptions = {},
): Promise<FootprintFile[]> {
  const sorted = ordered(rels);
  const hashes = await mapLimited(sorted, HASH_CONCURRENCY, (rel) => {
    const path = placeOf(installPath, rel);
    forgetFileHash(path);
    return hashFileAsync(path);
  });
  return toFiles(sorted, hashes, options);
}

export function buildFootprintFiles(
  installPath: string,
  rels: readonly string[],
  options: BuildOptions = {},
): FootprintFile[] {
  const sorted = ordered(rels);
  const hashes = sorted.map((rel) => {
    const path = placeOf(installPath, rel);
    forgetFileHash(path);
    return hashFile(path);
  });
  return toFiles(sorted, hashes, options);
}

/** The files of the last install that nobody has changed since. */
export async function computeInheritableRels(
  installPath: string,
  prior: Footprint | null,
): Promise<Set<string>> {
  const inherited = new Set<string>();
  for (const { rel, sha256 } of ownedFiles(prior)) {
    if ((await hashFileAsync(placeOf(installPath, rel))) === sha256) inherited.add(rel);
  }
  return inherited;
}
