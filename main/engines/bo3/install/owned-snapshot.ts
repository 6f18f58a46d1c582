/*
 * Lists the mod's folder before it is replaced, and refuses if that would destroy someone's
 * changes. The prior footprint must own every file of a layout; its hashes and those of the new
 * release are then the accepted states of a file. Files with a mutable policy may differ from both
 * if they fit that policy. The returned records hold hashes and sizes as found on disk, not those
 * of the footprint.
 */
import { lstat } from 'node:fs/promises';
import { join } from 'node:path';
import { matchesMutablePolicy } from '../../../mods/ledger/black-ops-3-content.ts';
import type { Footprint } from '../../../mods/ledger/records.ts';
import { validateOwnedArchivePath } from './archive-paths.ts';
import { sha256FileAsync } from './durable-files.ts';
import {
  BLACK_OPS_3_KNOWN_RUNTIME_FILES,
  MUTABLE_POLICIES,
  matchingRuntimeLayout,
} from './runtime-layout.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';
import { walkTransactionTree } from './transaction-tree.ts';

/** The recorded hashes by their paths below the mod's folder. */
function priorHashes({ files }: Footprint, modRoot: string): Map<string, string> {
  const hashes = new Map<string, string>();
  for (const { rel, sha256, preexisted } of files) {
    // A file that was there before the mod isn't the mod's to replace, so one such entry rejects
    // the whole footprint.
    if (preexisted)
      throw new Error('The existing BO3 footprint does not exclusively own its runtime folder.');
    const name = validateOwnedArchivePath(rel, false, modRoot).payload.join('/');
    if (!BLACK_OPS_3_KNOWN_RUNTIME_FILES.has(name) || hashes.has(name)) {
      throw new Error('The existing BO3 footprint does not match a supported runtime layout.');
    }
    hashes.set(name, sha256);
  }
  if (!matchingRuntimeLayout([...hashes.keys()])) {
    throw new Error('The existing BO3 footprint does not own every runtime file.');
  }
  return hashes;
}

/** The files that are in the mod's folder now. Throws when somebody else has changed any of them. */
export async function snapshotOwnedRuntime(
  active: string,
  modRoot: string,
  priorFootprint: Footprint,
  newFiles: readonly TransactionFileRecord[],
): Promise<TransactionFileRecord[]> {
  const prior = priorHashes(priorFootprint, modRoot);
  const next = new Map(newFiles.map((file) => [file.rel, file.sha256]));
  // Names from either version are expected, since files of the new release may already be in
  // place.
  const present = await walkTransactionTree(active, new Set([...prior.keys(), ...next.keys()]));

  const found: TransactionFileRecord[] = [];
  for (const rel of present.sort()) {
    const path = join(active, rel);
    const { size } = await lstat(path);
    const sha256 = await sha256FileAsync(path);
    const isKnown = sha256 === prior.get(rel) || sha256 === next.get(rel);
    if (!isKnown && !matchesMutablePolicy(path, MUTABLE_POLICIES.get(rel))) {
      throw new Error(`Refusing to replace a modified BO3 mod file: ${modRoot}/${rel}`);
    }
    found.push({ rel, sha256, size });
  }
  // Known files can still make a mixed tree: one changed file with its old hash beside another
  // with its new one fits neither map as a whole. Missing files don't count here, and mutable ones
  // are left out because their content may differ from both.
  const fixed = found.filter(({ rel }) => !MUTABLE_POLICIES.has(rel));
  const isOneVersion = [prior, next].some((hashes) =>
    fixed.every(({ rel, sha256 }) => hashes.get(rel) === sha256),
  );
  if (!isOneVersion) throw new Error('Refusing to replace a mixed-version BO3 mod tree.');
  return found;
}
