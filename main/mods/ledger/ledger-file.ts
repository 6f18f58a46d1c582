import { randomUUID } from 'node:crypto';
import {
  closeSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { basename, join } from 'node:path';
import { renameSyncWhenFree } from '#node/files.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { isRecord } from '#shared/is-record.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';

export type LedgerName = 'installs.json' | 'footprints.json' | 'runtimes.json';
export type Ledger<T> = Readonly<Record<string, T>>;

export class LedgerCorruptError extends Error {
  override readonly name = 'LedgerCorruptError';
  constructor(
    readonly ledger: LedgerName,
    /** Where the damaged file was put; null when it could neither be read nor moved. */
    readonly backupPath: string | null,
    override readonly cause: unknown,
  ) {
    super(
      backupPath
        ? fillParams(GAME_FAILURES.recordDamaged, { file: ledger, copy: basename(backupPath) })
        : fillParams(GAME_FAILURES.recordUnreadable, { file: ledger, reason: errorText(cause) }),
    );
  }
}

// Both are keyed by the file's path, and cached, since nothing else writes the ledgers while the application runs.
const copies = new Map<string, Ledger<unknown>>();
const heldBack = new Map<string, LedgerCorruptError>();

/** At the start there is no window yet: the first operation that needs the ledger reports the damage. */
export const reportLater = (folder: string, error: LedgerCorruptError): void => {
  heldBack.set(join(folder, error.ledger), error);
};

function parseLedger(text: string): Ledger<unknown> {
  const value: unknown = JSON.parse(text);
  if (isRecord(value)) return value;
  throw new Error(`expected a JSON object, got ${text.slice(0, 40)}`);
}

/** Renames the damaged file, so that the next read starts afresh. */
function setAside(path: string, ledger: LedgerName, cause: unknown): LedgerCorruptError {
  const backupPath = `${path}.corrupt-${Date.now()}`;
  try {
    renameSync(path, backupPath);
  } catch (error) {
    console.error(`[install-state] ${ledger} is corrupt and could not be moved aside:`, error);
    return new LedgerCorruptError(ledger, null, cause);
  }
  console.error(`[install-state] ${ledger} is corrupt; moved to ${backupPath}:`, cause);
  return new LedgerCorruptError(ledger, backupPath, cause);
}

export function readLedger<T>(folder: string, ledger: LedgerName): Ledger<T> {
  const path = join(folder, ledger);
  const damage = heldBack.get(path);
  if (damage) {
    heldBack.delete(path);
    throw damage;
  }
  const copy = copies.get(path);
  if (copy) return copy as Ledger<T>;

  let text: string | null = null;
  try {
    text = readFileSync(path, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') {
      console.error(`[install-state] failed to read ${ledger}:`, error);
      throw new LedgerCorruptError(ledger, null, error);
    }
  }
  try {
    const content = text === null ? {} : parseLedger(text);
    copies.set(path, content);
    return content as Ledger<T>;
  } catch (error) {
    throw setAside(path, ledger, error);
  }
}

const permissionsOf = (path: string): number => {
  const status = statSync(path, { throwIfNoEntry: false });
  return status ? status.mode & 0o777 : 0o666;
};

/** Makes the rename survive a power loss, too. */
function flushFolder(folder: string): void {
  if (process.platform === 'win32') return;
  try {
    const handle = openSync(folder, 'r');
    try {
      fsyncSync(handle);
    } finally {
      closeSync(handle);
    }
  } catch (error) {
    console.warn(`[install-state] could not fsync ledger directory ${folder}:`, error);
  }
}

/**
 * Synchronous on purpose: no other ledger operation can come between a read, its change and the write.
 */
export function writeLedger<T>(folder: string, ledger: LedgerName, content: Ledger<T>): void {
  const path = join(folder, ledger);
  const temporary = join(folder, `.${ledger}.kvr-ledger-${process.pid}-${randomUUID()}.tmp`);
  try {
    mkdirSync(folder, { recursive: true });
    const handle = openSync(temporary, 'wx', permissionsOf(path));
    try {
      writeFileSync(handle, JSON.stringify(content, null, 2));
      fsyncSync(handle);
    } finally {
      closeSync(handle);
    }
    renameSyncWhenFree(temporary, path);
  } catch (error) {
    copies.delete(path);
    rmSync(temporary, { force: true });
    throw error;
  }
  flushFolder(folder);
  copies.set(path, content);
}
