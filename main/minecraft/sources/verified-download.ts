/*
 * Downloads a release file into the cache and returns its path once the content matches the
 * expected SHA-256. The file name and digest are checked first, then downloads to the same
 * destination take turns, and a file that is valid already ends the work. Otherwise the download
 * runs in a retry loop on the requester's clock, and the last error is turned into a CodedError
 * with a readable message. The helpers for a full disk and for single tries serve other download
 * code as well.
 */
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import { DownloadError, download } from '#node/download.ts';
import { keyedQueue } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import type { Params, TextKey } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';
import { FREE_SOME_SPACE, isDiskFull } from '../../mods/install/write-failure.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import type { McMachine } from '../machine.ts';
import type { ReleaseFile, Requester } from './release-data.ts';
import { minecraftUserAgent, sha256Schema } from './release-data.ts';

const RETRYABLE_STATUS = [429, 500, 502, 503, 504];
/**
 * Only for these is the server's Retry-After heeded; the other retryable statuses follow the
 * schedule.
 */
const RETRY_AFTER_STATUS = [429, 503];
/**
 * Indexed by the number of the failed try, so the length also limits the retries to three.
 */
const RETRY_DELAYS_MS = [5000, 15_000, 45_000];
const MAX_RETRY_AFTER_MS = 120_000;
const MAX_TOTAL_RETRY_WAIT_MS = 180_000;
const PROGRESS_INTERVAL_MS = 100;
/**
 * No separator or space fits the pattern, and the lookahead refuses the names made of just one or
 * two dots.
 */
const CACHE_NAME = /^(?!\.\.?$)[\w.+-]+$/;

export interface DownloadWatcher {
  /**
   * The total is null when the size isn't known.
   */
  onProgress?(bytesDone: number, bytesTotal: number | null): void;
  /** The host is busy; the download is retried after this time. */
  onWait?(waitMs: number): void;
}

const inTurn = keyedQueue();

export const minecraftCacheDir = ({ folders }: Pick<McMachine, 'folders'>): string =>
  join(folders.userData, 'minecraft', 'cache');

/** A full disk has its own code: neither another source nor a retry helps. */
export function refuseFullDisk(error: unknown): void {
  if (isDiskFull(error)) throw new CodedError('DISK_FULL', FREE_SOME_SPACE);
}

/** For downloads that are tried once. */
export function failedDownload(what: string, error: unknown): unknown {
  // Comes first and throws, while the other outcomes are returned for the caller to throw.
  refuseFullDisk(error);
  if (!(error instanceof DownloadError)) return error;
  const { status } = error.facts;
  const reason = status ? `HTTP ${status}` : error.message;
  return new CodedError(
    'DOWNLOAD_FAILED',
    fillParams(MINECRAFT_FAILURES.notDownloaded, { file: what, reason }),
  );
}

/**
 * Called before the queue and the request, so a file without a well-formed digest is never
 * fetched.
 */
function requireDigest({ name, sha256 }: ReleaseFile): void {
  if (sha256Schema.safeParse(sha256).success) return;
  throw new CodedError('CHECKSUM_MISMATCH', `Refusing to download ${name} without a valid sha256`);
}

export async function isVerifiedFile(path: string, { sha256, size }: ReleaseFile): Promise<boolean> {
  const stats = await stat(path).catch(() => null);
  // The size is compared first because it spares hashing a file that can't match; an unknown size
  // skips this check.
  if (!stats?.isFile() || (size !== undefined && stats.size !== size)) return false;
  // The expected digest may be uppercase, as ReleaseFile doesn't enforce a case.
  return (await hashFileAsync(path, { bypassCache: true })) === sha256.toLowerCase();
}

/** Seconds, or a date. */
function parseRetryAfterMs(header: string, now: number): number | null {
  const text = header.trim();
  // A text of 120 gives 120,000 ms, and a date gives the time left until then. A past date gives a
  // negative number and unreadable text gives NaN; both fail the test below, so the schedule
  // applies.
  const waitMs = /^\d+(\.\d+)?$/.test(text) ? Number(text) * 1000 : Date.parse(text) - now;
  return waitMs > 0 ? waitMs : null;
}

/** Null when this failure isn't worth another try. */
function retryWaitMs(error: unknown, attempt: number, now: number): number | null {
  const scheduled = RETRY_DELAYS_MS[attempt];
  if (!(error instanceof DownloadError) || scheduled === undefined) return null;
  // There is no status to judge when the host wasn't reached, so the schedule applies directly.
  if (error.code === 'UNREACHABLE') return scheduled;
  const { status = 0, retryAfter } = error.facts;
  if (!RETRYABLE_STATUS.includes(status)) return null;
  const asked = RETRY_AFTER_STATUS.includes(status) && retryAfter ? parseRetryAfterMs(retryAfter, now) : null;
  return asked === null ? scheduled : Math.min(asked, MAX_RETRY_AFTER_MS);
}

async function retrying<T>(clock: Clock, { onWait }: DownloadWatcher, work: () => Promise<T>): Promise<T> {
  // Ends only by returning or throwing. The sum counts the waits, not the time that the tries
  // themselves take.
  for (let attempt = 0, waited = 0; ; attempt++) {
    try {
      return await work();
    } catch (error) {
      const waitMs = retryWaitMs(error, attempt, clock.now());
      // Checked before the wait begins, so a wait that would pass the limit isn't started, and the
      // error of the last try is thrown.
      if (waitMs === null || waited + waitMs > MAX_TOTAL_RETRY_WAIT_MS) throw error;
      waited += waitMs;
      onWait?.(waitMs);
      await wait(clock, waitMs);
    }
  }
}

function explained(error: unknown, { name, sha256, size }: ReleaseFile): CodedError {
  const facts = error instanceof DownloadError ? error.facts : {};
  const failed = (text: TextKey, params: Params) =>
    new CodedError('DOWNLOAD_FAILED', fillParams(text, { file: name, ...params }));
  // The digest in the facts is the one that was found, so its presence means that the content
  // arrived but differs.
  if (facts.sha256) {
    const message = fillParams(MINECRAFT_FAILURES.downloadAltered, {
      file: name,
      expected: sha256.toLowerCase(),
      found: facts.sha256,
    });
    return new CodedError('CHECKSUM_MISMATCH', message);
  }
  // Node names the failed system call on file errors; this one concerns the last step, not the
  // transfer.
  if (error instanceof Error && 'syscall' in error && error.syscall === 'rename') {
    return new CodedError('DOWNLOAD_FAILED', `Could not move the download into place: ${error.message}`);
  }
  if (facts.status) return failed(MINECRAFT_FAILURES.downloadRefused, { status: facts.status });
  // Compared with undefined because a found size of 0 must count, too.
  if (facts.size !== undefined) {
    return failed(MINECRAFT_FAILURES.downloadSize, { found: facts.size, expected: String(size) });
  }
  return failed(MINECRAFT_FAILURES.downloadFailed, { reason: errorText(error) });
}

/**
 * The destination is only ever replaced by the complete, verified file. If it is valid already, nothing is downloaded.
 */
async function downloadVerified(
  requester: Requester,
  file: ReleaseFile,
  destination: string,
  watcher: DownloadWatcher = {},
): Promise<void> {
  const { clock } = requester;
  const { url, sha256, size } = file;
  requireDigest(file);
  // Lets the first report through, whatever the clock shows.
  let reportedAt = Number.NEGATIVE_INFINITY;
  function onProgress(bytesDone: number, bytesTotal: number | null): void {
    // Drops a report that comes less than 100 ms after the last one passed on. The closing report
    // goes straight to the watcher, so it is never dropped.
    if (clock.now() - reportedAt < PROGRESS_INTERVAL_MS) return;
    reportedAt = clock.now();
    watcher.onProgress?.(bytesDone, bytesTotal);
  }
  const options = {
    headers: { 'user-agent': minecraftUserAgent(requester) },
    sha256,
    size,
    clock,
    onProgress,
  };

  await inTurn(destination, async () => {
    // Checked within the turn, so a second caller sees the file that the first has just finished.
    // The watcher still gets a closing report.
    if (await isVerifiedFile(destination, file)) return watcher.onProgress?.(size ?? 0, size ?? null);
    // The catch sits outside the retry loop, because the loop needs the original DownloadError to
    // decide about another try.
    const received = await retrying(clock, watcher, () => download(url, destination, options)).catch(
      (error) => {
        refuseFullDisk(error);
        throw explained(error, file);
      },
    );
    watcher.onProgress?.(received.size, received.size);
  });
}

/** The name comes from the source, so it must not lead out of the cache. */
export function cachePathOf(machine: Pick<McMachine, 'folders'>, fileName: string): string {
  if (CACHE_NAME.test(fileName)) return join(minecraftCacheDir(machine), fileName);
  throw new CodedError('DOWNLOAD_FAILED', `Unsafe cache file name: ${fileName}`);
}

/** Returns the path of the cached file. */
export async function downloadToCache(
  machine: McMachine,
  file: ReleaseFile,
  watcher?: DownloadWatcher,
): Promise<string> {
  // An unfit name throws here, before anything is requested or written.
  const path = cachePathOf(machine, file.name);
  await downloadVerified(machine, file, path, watcher);
  return path;
}
