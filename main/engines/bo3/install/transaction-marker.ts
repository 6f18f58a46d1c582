import { open, readFile, rm } from 'node:fs/promises';
import { renameWhenFree } from '#node/files.ts';
import type { Footprint, InstallRecord } from '../../../mods/ledger/records.ts';
import { syncDirectory } from './durable-files.ts';
import { assertSafeExistingPath, isPlainFile, lstatOrNull } from './safe-paths.ts';
import type { ModPlace, TransactionPaths } from './transaction-paths.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';

export const TRANSACTION_PHASES = [
  'preparing',
  /** The new files are complete beside the mod's folder. */
  'staged',
  /** The old files are out of the way. */
  'backup-swapped',
  /** The new files are in their place. */
  'active-swapped',
  /** They are in the ledgers: from here on the install is committed. */
  'ledger-complete',
] as const;
export type TransactionPhase = (typeof TRANSACTION_PHASES)[number];

/** Stored beside the mod's folder while it is being replaced; tells how far the install has come. */
export interface TransactionMarker {
  schema: 1;
  transactionId: string;
  gameId: string;
  /** The mod's folder. */
  allowedRoot: string;
  sourceHash: string;
  expectedVersion: string | null;
  phase: TransactionPhase;
  /** A mod of ours is being replaced. */
  hadActive: boolean;
  createdAt: string;
  priorFootprint: Footprint | null;
  priorInstall: InstallRecord | null;
  newFiles: readonly TransactionFileRecord[];
  oldFiles: readonly TransactionFileRecord[];
}

const MAX_MARKER_BYTES = 128 * 1024;

export function isSafeMarkerFile(path: string): boolean {
  const status = lstatOrNull(path);
  return status !== null && isPlainFile(status) && status.size <= MAX_MARKER_BYTES;
}

/** Undefined for a marker that was written only in part. */
async function readMarkerId(path: string): Promise<unknown> {
  const text = await readFile(path, 'utf8');
  try {
    return JSON.parse(text)?.transactionId ?? null;
  } catch {
    return undefined;
  }
}

/** The very first marker was written only in part: nothing else had been done by then. */
export const isUnfinishedFirstMarker = async ({
  marker,
  markerTemp,
  stage,
  backup,
}: TransactionPaths): Promise<boolean> =>
  ![marker, stage, backup].some(lstatOrNull) &&
  isSafeMarkerFile(markerTemp) &&
  (await readMarkerId(markerTemp)) === undefined;

/** Removes what a killed write of the same marker left behind. */
export async function removeOwnedMarkerTemp(
  { folder }: Pick<ModPlace, 'folder'>,
  { markerTemp }: TransactionPaths,
  { transactionId }: Pick<TransactionMarker, 'transactionId'>,
): Promise<void> {
  if (!lstatOrNull(markerTemp)) return;
  assertSafeExistingPath(folder, markerTemp, 'file');
  if (!isSafeMarkerFile(markerTemp)) {
    throw new Error(`An unsafe BO3 transaction marker was preserved at ${markerTemp}.`);
  }
  const owner = await readMarkerId(markerTemp);
  if (typeof owner === 'string' && owner !== transactionId) {
    throw new Error(`A foreign BO3 transaction marker was preserved at ${markerTemp}.`);
  }
  await rm(markerTemp);
}

/** After a crash either the old marker or the new one is there, complete. */
export async function writeTransactionMarker(
  place: Pick<ModPlace, 'folder'>,
  paths: TransactionPaths,
  marker: TransactionMarker,
): Promise<void> {
  await removeOwnedMarkerTemp(place, paths, marker);
  const present = lstatOrNull(paths.marker);
  if (present && !isPlainFile(present)) {
    throw new Error(`BO3 transaction marker is not safe to replace: ${paths.marker}.`);
  }
  const file = await open(paths.markerTemp, 'wx');
  try {
    await file.writeFile(`${JSON.stringify(marker, null, 2)}\n`);
    await file.sync();
  } finally {
    await file.close();
  }
  await renameWhenFree(paths.markerTemp, paths.marker);
  await syncDirectory(paths.parent);
}

export async function removeMarkerFiles(
  place: Pick<ModPlace, 'folder'>,
  paths: TransactionPaths,
  marker: TransactionMarker,
): Promise<void> {
  await removeOwnedMarkerTemp(place, paths, marker);
  await rm(paths.marker, { force: true });
  await syncDirectory(paths.parent);
}
