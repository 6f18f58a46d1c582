/*
 * Makes footprint records and checks them before the mod's files are replaced or removed. Install
 * and uninstall read the same records with different strictness: validateFootprint throws at the
 * first bad or repeated path, while safeFootprintFiles drops it and keeps the rest. Both share one
 * test for repeats.
 */
import type { Footprint, FootprintFile } from '../../../mods/ledger/records.ts';
import type { OwnedPath } from './archive-paths.ts';
import { validateOwnedArchivePath } from './archive-paths.ts';
import { MUTABLE_POLICIES } from './runtime-layout.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';

export const toFootprintFile = (
  modRoot: string,
  { rel, sha256 }: Pick<TransactionFileRecord, 'rel' | 'sha256'>,
): FootprintFile => ({
  rel: `${modRoot}/${rel}`,
  sha256,
  preexisted: false,
  mutablePolicy: MUTABLE_POLICIES.get(rel),
});

const hasSeen = (seen: Set<string>, { path }: OwnedPath): boolean => {
  // Windows ignores case in file names, so 'mods/kelvori/A.cfg' and 'mods/kelvori/a.cfg' count as
  // one path.
  const key = path.toLowerCase();
  if (seen.has(key)) return true;
  // The test also records the path, so it may be asked only once for each entry.
  seen.add(key);
  return false;
};

/** An install replaces only a mod with a complete, valid footprint. */
export function validateFootprint(footprint: Footprint | null, modRoot: string): Footprint | null {
  if (!footprint) return null;
  if (footprint.status !== 'installed') {
    throw new Error('The existing BO3 install ledger is incomplete; repair it first.');
  }
  const seen = new Set<string>();
  for (const { rel } of footprint.files) {
    if (!hasSeen(seen, validateOwnedArchivePath(rel, false, modRoot))) continue;
    throw new Error('The existing BO3 install ledger contains duplicate paths; repair it first.');
  }
  return footprint;
}

/** The files that an uninstall may touch; any other path in the record is ignored. */
export function safeFootprintFiles({ files }: Pick<Footprint, 'files'>, modRoot: string): FootprintFile[] {
  const seen = new Set<string>();
  return files.filter(({ rel }) => {
    try {
      return !hasSeen(seen, validateOwnedArchivePath(rel, false, modRoot));
    } catch {
      return false;
    }
  });
}
