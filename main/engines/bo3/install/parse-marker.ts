/*
 * Turns the JSON file that describes a pending install into a checked TransactionMarker, or
 * throws. The file itself is checked first, then its text is parsed, then its fields are compared
 * with the place that the caller works on, and last come the nested footprint, install record and
 * file lists. Values stay unknown until an assertion narrows them, so the result is built from
 * checked fields. Nothing here writes to disk, which leaves a refused marker where it was.
 */
import { readFile } from 'node:fs/promises';
import { isRecord } from '#shared/is-record.ts';
import type { Footprint, FootprintFile, InstallRecord } from '../../../mods/ledger/records.ts';
import { validateOwnedArchivePath } from './archive-paths.ts';
import { isDottedVersion } from './release-content.ts';
import {
  BLACK_OPS_3_KNOWN_RUNTIME_FILES,
  MUTABLE_POLICIES,
  matchingRuntimeLayout,
} from './runtime-layout.ts';
import { assertSafeExistingPath } from './safe-paths.ts';
import type { TransactionMarker } from './transaction-marker.ts';
import { isSafeMarkerFile, TRANSACTION_PHASES } from './transaction-marker.ts';
import type { ModPlace } from './transaction-paths.ts';
import type { TransactionFileRecord } from './transaction-tree.ts';

type PlainRecord = Readonly<Record<string, unknown>>;

/** Files are deleted by this record, so anything unexpected in it throws. */
function assertThat(holds: boolean, message: string): asserts holds {
  if (!holds) throw new Error(message);
}

function assertPlainRecord(value: unknown, label: string): asserts value is PlainRecord {
  assertThat(isRecord(value), `${label} is invalid.`);
}

/**
 * A digest written in capitals is refused.
 */
const isHash = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{64}$/.test(value);
/**
 * Undefined is valid, as toFootprintFile sets it for files without a policy.
 */
const isMutablePolicy = (value: unknown): value is FootprintFile['mutablePolicy'] =>
  value === undefined || [...MUTABLE_POLICIES.values()].some((policy) => policy === value);

/**
 * 'exact' demands a whole layout and 'empty' no files. 'subset' adds nothing to the checks on each
 * record, so some files of a layout may be lacking.
 */
function parseTransactionFiles(
  value: unknown,
  label: string,
  rule: 'exact' | 'subset' | 'empty',
): TransactionFileRecord[] {
  assertThat(Array.isArray(value), `${label} is invalid.`);
  const files = new Map<string, TransactionFileRecord>();
  for (const item of value) {
    assertPlainRecord(item, label);
    const { rel, sha256, size } = item;
    // The path must be exactly one of the known names, which keeps out paths such as
    // '../../players/a'. A size of 0 is refused, just as hasRuntimeFiles doesn't count an empty
    // file.
    assertThat(
      typeof rel === 'string' &&
        BLACK_OPS_3_KNOWN_RUNTIME_FILES.has(rel) &&
        isHash(sha256) &&
        Number.isSafeInteger(size) &&
        Number(size) > 0,
      `${label} contains an invalid file record.`,
    );
    // The Map would silently keep the last of two records, so a repeated path has to be caught
    // before it is set.
    assertThat(!files.has(rel), `${label} contains a duplicate file record.`);
    files.set(rel, { rel, sha256, size: Number(size) });
  }
  if (rule === 'exact') {
    const isWhole = matchingRuntimeLayout([...files.keys()]) !== null;
    assertThat(isWhole, `${label} does not describe the exact BO3 runtime tree.`);
  }
  assertThat(rule !== 'empty' || !files.size, `${label} must be empty for a fresh install.`);
  // Paths are unique by now, so the comparison needs no case for equal ones.
  return [...files.values()].sort((a, b) => (a.rel < b.rel ? -1 : 1));
}

function parsePriorFootprint(value: unknown, modRoot: string): Footprint | null {
  // Null stands for an install that had no footprint before it; a field that is left out fails the
  // next check instead.
  if (value === null) return null;
  const label = 'BO3 transaction prior footprint';
  assertPlainRecord(value, label);
  const { status, files, runtime } = value;
  assertThat(status === 'installed' && Array.isArray(files), `${label} is invalid.`);
  const names = new Set<string>();
  const parsed = files.map((file: unknown): FootprintFile => {
    assertPlainRecord(file, `${label} file`);
    const { rel, sha256, preexisted, mutablePolicy } = file;
    assertThat(
      typeof rel === 'string' && isHash(sha256) && preexisted === false,
      `${label} contains an invalid ownership record.`,
    );
    // Here the path starts with modRoot, unlike in the file lists, and payload is the part below
    // it that the layouts know.
    const { path, payload } = validateOwnedArchivePath(rel, false, modRoot);
    const name = payload.join('/');
    assertThat(
      BLACK_OPS_3_KNOWN_RUNTIME_FILES.has(name) && !names.has(name),
      `${label} does not own the exact runtime tree.`,
    );
    names.add(name);
    assertThat(isMutablePolicy(mutablePolicy), `${label} has an invalid mutable policy.`);
    // Keeps the path that the validator returned, not the raw text.
    return { rel: path, sha256, preexisted, mutablePolicy };
  });
  assertThat(matchingRuntimeLayout([...names]) !== null, `${label} does not own all runtime files.`);
  assertThat(runtime === undefined || typeof runtime === 'string', `${label} runtime is invalid.`);
  return { status, files: parsed, runtime };
}

function parsePriorInstall(value: unknown): InstallRecord | null {
  if (value === null) return null;
  const label = 'BO3 transaction prior install';
  assertPlainRecord(value, label);
  const { path, sourceHash } = value;
  assertThat(
    typeof path === 'string' && (sourceHash === '' || isHash(sourceHash)),
    `${label} identity is invalid.`,
  );
  return { path, sourceHash };
}

async function readMarkerFile(path: string): Promise<PlainRecord> {
  const text = await readFile(path, 'utf8');
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    // The parser's own error is replaced by one that names the file, so that a person can find it.
    throw new Error(`BO3 transaction marker is corrupt; it was preserved at ${path}.`);
  }
  assertPlainRecord(value, 'BO3 transaction marker');
  return value;
}

export async function parseTransactionMarkerFile(
  path: string,
  { folder, gameId, modRoot }: ModPlace,
): Promise<TransactionMarker> {
  assertSafeExistingPath(folder, path, 'file');
  assertThat(isSafeMarkerFile(path), 'BO3 transaction marker is not a safe regular file.');
  const raw = await readMarkerFile(path);
  const { transactionId, sourceHash, expectedVersion, hadActive, createdAt } = raw;
  // Gives the typed constant, or undefined for an unknown phase, which the check below refuses.
  const phase = TRANSACTION_PHASES.find((known) => known === raw.phase);
  // Schema, game and folder have to agree before the lists in the marker are used. expectedVersion
  // may be null but not left out: undefined is no dotted version and fails.
  assertThat(
    raw.schema === 1 &&
      raw.gameId === gameId &&
      raw.allowedRoot === modRoot &&
      phase !== undefined &&
      typeof transactionId === 'string' &&
      /^[0-9a-f-]{36}$/i.test(transactionId) &&
      isHash(sourceHash) &&
      (expectedVersion === null || isDottedVersion(expectedVersion)) &&
      typeof hadActive === 'boolean' &&
      typeof createdAt === 'string' &&
      !Number.isNaN(Date.parse(createdAt)),
    `BO3 transaction marker does not belong to this exact install; it was preserved at ${path}.`,
  );
  const priorFootprint = parsePriorFootprint(raw.priorFootprint, modRoot);
  const priorInstall = parsePriorInstall(raw.priorInstall);
  // The rollback goes by hadActive for the folder and by priorFootprint for the ledger, so a
  // marker in which they disagree could restore one without the other.
  assertThat(hadActive === (priorFootprint !== null), 'BO3 transaction ownership state is inconsistent.');
  // Built field by field, so that unknown extra fields are dropped.
  return {
    schema: 1,
    transactionId,
    gameId,
    allowedRoot: modRoot,
    sourceHash,
    expectedVersion,
    phase,
    hadActive,
    createdAt,
    priorFootprint,
    priorInstall,
    newFiles: parseTransactionFiles(raw.newFiles, 'BO3 transaction new-file manifest', 'exact'),
    oldFiles: parseTransactionFiles(
      raw.oldFiles,
      'BO3 transaction old-file manifest',
      hadActive ? 'subset' : 'empty',
    ),
  };
}
