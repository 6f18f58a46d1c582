/*
 * Compares a folder on the disk with a list of file records, and deletes it only after that
 * comparison. The walk collects relative paths and fails on whatever isn't listed; the assertion
 * builds on it, adding hashes and missing files; the removal calls the assertion before its first
 * deletion. Nothing is kept between calls, so a result holds only for the moment of the check.
 */
import { lstat, readdir, rm, rmdir } from 'node:fs/promises';
import { join, relative, sep } from 'node:path';
import { mapLimited } from '#shared/async.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { matchesMutablePolicy } from '../../../mods/ledger/black-ops-3-content.ts';
import { HASH_CONCURRENCY } from '../../../mods/ledger/file-hash.ts';
import { sha256FileAsync } from './durable-files.ts';
import { MUTABLE_POLICIES, RUNTIME_FOLDER } from './runtime-layout.ts';
import { isPlainFile, lstatOrNull } from './safe-paths.ts';

export interface TransactionFileRecord {
  /** Below the mod's folder. */
  rel: string;
  sha256: string;
  /**
   * In bytes.
   */
  size: number;
}

interface TreeOptions {
  /**
   * A folder that doesn't exist passes without further checks.
   */
  allowMissingRoot?: boolean;
  /**
   * Listed files may be gone, as after a removal that stopped halfway. Unlisted ones still fail.
   */
  allowMissingFiles?: boolean;
  /** Every file must be as it was recorded, but for those that change in play. */
  requireHashes?: boolean;
}

const notOurs = (path: string): string => fillParams(LOADER_FAILURES.zombiesForeignFile, { path });

/** The folder's files; fails for whatever else is in it. */
export async function walkTransactionTree(root: string, known: ReadonlySet<string>): Promise<string[]> {
  // The status is of the path itself, so a link to a folder is refused below instead of being
  // followed.
  const status = lstatOrNull(root);
  if (!status) throw new Error(`BO3 transaction tree is missing: ${root}.`);
  if (!status.isDirectory()) throw new Error(`BO3 transaction tree is not a normal directory: ${root}.`);
  const files: string[] = [];
  for (const entry of await readdir(root, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name);
    // Records use forward slashes, so on Windows "zone\zm_mod.ff" has to become "zone/zm_mod.ff"
    // before it is looked up.
    const rel = relative(root, path).split(sep).join('/');
    if (entry.isSymbolicLink()) throw new Error(`BO3 transaction tree contains a link: ${path}.`);
    if (entry.isDirectory()) {
      // Compares the whole relative path: "zone" passes, while "zone/zone" or an empty folder of
      // another name fails.
      if (rel === RUNTIME_FOLDER) continue;
      throw new Error(notOurs(path));
    }
    if (!known.has(rel)) throw new Error(notOurs(path));
    if (!isPlainFile(await lstat(path))) {
      throw new Error(`BO3 transaction tree contains an unsafe file: ${rel}.`);
    }
    files.push(rel);
  }
  return files;
}

async function isAsRecorded(root: string, { rel, sha256, size }: TransactionFileRecord): Promise<boolean> {
  const path = join(root, rel);
  // The size comes first because it is cheap: a file of another length is never hashed.
  const isSame = (await lstat(path)).size === size && (await sha256FileAsync(path)) === sha256;
  return isSame || matchesMutablePolicy(path, MUTABLE_POLICIES.get(rel));
}

/** Throws unless a folder holds these files and nothing else. Call it before the folder is moved or deleted. */
export async function assertTransactionTree(
  root: string,
  files: readonly TransactionFileRecord[],
  { allowMissingRoot, allowMissingFiles, requireHashes }: TreeOptions = {},
): Promise<void> {
  if (allowMissingRoot && !lstatOrNull(root)) return;
  const present = new Set(await walkTransactionTree(root, new Set(files.map(({ rel }) => rel))));
  if (requireHashes) {
    // Missing files are left out, as reading their status would throw an unclear error. The check
    // for missing files below deals with them.
    const there = files.filter(({ rel }) => present.has(rel));
    await mapLimited(there, HASH_CONCURRENCY, async (file) => {
      if (await isAsRecorded(root, file)) return;
      throw new Error(`BO3 transaction file changed and was preserved: ${file.rel}.`);
    });
  }
  const missing = files.find(({ rel }) => !present.has(rel));
  if (missing && !allowMissingFiles) throw new Error(`BO3 transaction tree is missing ${missing.rel}.`);
}

/** Checks the whole folder before anything is deleted. */
export async function removeTransactionTree(
  root: string,
  files: readonly TransactionFileRecord[],
  { requireHashes, checkMayWrite }: Pick<TreeOptions, 'requireHashes'> & { checkMayWrite: () => void },
): Promise<void> {
  // A folder that is already gone counts as removed, so the call can be repeated.
  if (!lstatOrNull(root)) return;
  await assertTransactionTree(root, files, { allowMissingFiles: true, requireHashes });
  for (const { rel } of files) {
    // Asked before each file, so a throw here can leave the folder half empty. A later call
    // accepts that, since it allows missing files.
    checkMayWrite();
    await rm(join(root, rel), { force: true });
  }
  const inner = join(root, RUNTIME_FOLDER);
  // Without the recursive option, rmdir fails on a folder that isn't empty. A file that appeared
  // after the check therefore stops the removal instead of being deleted, and the inner folder has
  // to go before the root.
  if (lstatOrNull(inner)) await rmdir(inner);
  await rmdir(root);
}
