import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { createWriteStream } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream as WebStream } from 'node:stream/web';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { fillParams } from '#shared/text-key.ts';
import { renameWhenFree, SCANNED_WAITS_MS } from './files.ts';

const DOWNLOAD_IDLE_TIMEOUT_MS = 60_000;
const MAX_REDIRECTS = 5;

export type Fetch = (url: string, init: RequestInit) => Promise<Response>;

export interface DownloadOptions {
  /**
   * A network stack that follows redirects itself, such as the application's own; then only the last address can be
   * checked. By default each redirect is checked before it is followed.
   */
  fetch?: Fetch;
  headers?: Record<string, string>;
  /** The longest silence. A slow line that keeps going is fine. */
  idleTimeoutMs?: number;
  /** In bytes, where it is known. */
  size?: number;
  /** Hexadecimal, where it is known. */
  sha256?: string;
  signal?: AbortSignal;
  clock?: Clock;
  /** `total` is null where neither `size` nor the answer tells it. */
  onProgress?: (received: number, total: number | null) => void;
}

export type DownloadFailure =
  | 'REFUSED_ADDRESS'
  | 'TOO_MANY_REDIRECTS'
  | 'BAD_STATUS'
  | 'UNREACHABLE'
  | 'INTERRUPTED'
  | 'STALLED'
  | 'WRONG_SIZE'
  | 'WRONG_DIGEST';

/** What came instead of the file, as far as the failure knows it. */
type Facts = { status?: number; retryAfter?: string | null; size?: number; sha256?: string };

export class DownloadError extends CodedError {
  override readonly name = 'DownloadError';
  constructor(
    override readonly code: DownloadFailure,
    message: string,
    override readonly cause?: unknown,
    readonly facts: Facts = {},
  ) {
    super(code, message);
  }
}

function checked(address: string, base?: string): string {
  const url = new URL(address, base);
  if (isSecureAddress(url)) return url.href;
  throw new DownloadError('REFUSED_ADDRESS', 'Only HTTPS URLs are allowed for downloads');
}

/** Node wraps what went wrong in an error that says nothing. */
const realCause = (error: unknown): unknown =>
  error instanceof TypeError && error.cause instanceof Error ? error.cause : error;

const REDIRECTS = [301, 302, 303, 307, 308];

async function request(address: string, init: RequestInit, own: Fetch | undefined): Promise<Response> {
  const answer = (url: string, redirect: RequestRedirect) =>
    (own ?? fetch)(url, { ...init, redirect }).catch((error) => {
      const cause = realCause(error);
      throw new DownloadError('UNREACHABLE', errorText(cause), cause);
    });
  let url = checked(address);
  for (let followed = 0; ; followed++) {
    const response = await answer(url, own ? 'follow' : 'manual');
    const location = response.headers.get('location');
    if (own || !location || !REDIRECTS.includes(response.status)) {
      if (response.url) checked(response.url);
      if (response.ok) return response;
      const facts = { status: response.status, retryAfter: response.headers.get('retry-after') };
      throw new DownloadError('BAD_STATUS', `Download failed with status ${facts.status}`, undefined, facts);
    }
    if (followed === MAX_REDIRECTS) throw new DownloadError('TOO_MANY_REDIRECTS', 'Too many redirects');
    url = checked(location, url);
  }
}

/** Ends with the signal, also where the network stack's answers don't. */
async function* chunksOf({ body }: Response, signal: AbortSignal): AsyncGenerator<Uint8Array> {
  if (!body) return;
  try {
    yield* Readable.fromWeb(body as WebStream, { signal });
  } catch (error) {
    throw new DownloadError('INTERRUPTED', APP_FAILURES.downloadInterrupted, realCause(error));
  }
}

/**
 * Streams a file to the disk. It appears under its name only when it is whole; a failure leaves nothing behind.
 */
export async function download(
  address: string,
  destination: string,
  options: DownloadOptions = {},
): Promise<{ size: number; sha256: string }> {
  const { idleTimeoutMs = DOWNLOAD_IDLE_TIMEOUT_MS, clock = realClock, signal, onProgress } = options;
  const part = `${destination}.part`;
  const end = new AbortController();
  const stop = () => end.abort(signal?.reason);
  signal?.addEventListener('abort', stop);
  const stall = () => end.abort(new DownloadError('STALLED', APP_FAILURES.downloadStalled));
  let cancelIdle = clock.after(idleTimeoutMs, stall);
  const sawProgress = () => {
    cancelIdle();
    cancelIdle = clock.after(idleTimeoutMs, stall);
  };

  const hash = createHash('sha256');
  let received = 0;
  const wrongSize = () =>
    new DownloadError(
      'WRONG_SIZE',
      fillParams(APP_FAILURES.downloadSize, { found: received, expected: String(options.size) }),
      undefined,
      { size: received },
    );
  async function* measured(response: Response) {
    const total = options.size ?? (Number(response.headers.get('content-length')) || null);
    for await (const chunk of chunksOf(response, end.signal)) {
      sawProgress();
      hash.update(chunk);
      received += chunk.length;
      if (options.size !== undefined && received > options.size) throw wrongSize();
      onProgress?.(received, total);
      yield chunk;
    }
  }

  try {
    signal?.throwIfAborted();
    const headers = { 'accept-encoding': 'identity', ...options.headers };
    const response = await request(address, { headers, signal: end.signal }, options.fetch);
    sawProgress();
    await mkdir(dirname(destination), { recursive: true });
    // Without the flush a power cut could leave an empty file under the final name.
    const file = createWriteStream(part, { flush: true });
    // Else an early failure would remove the file before the disk has made it.
    await once(file, 'open');
    await pipeline(measured(response), file, { signal: end.signal });
    if (options.size !== undefined && received !== options.size) throw wrongSize();
    const sha256 = hash.digest('hex');
    if (options.sha256 !== undefined && options.sha256.toLowerCase() !== sha256) {
      throw new DownloadError('WRONG_DIGEST', APP_FAILURES.downloadAltered, undefined, {
        sha256,
      });
    }
    await renameWhenFree(part, destination, SCANNED_WAITS_MS);
    return { size: received, sha256 };
  } catch (error) {
    // Frees the connection of an answer that nobody reads to its end.
    const reason = end.signal.aborted ? end.signal.reason : error;
    end.abort(reason);
    await rm(part, { force: true }).catch(() => {});
    throw reason;
  } finally {
    cancelIdle();
    signal?.removeEventListener('abort', stop);
  }
}
