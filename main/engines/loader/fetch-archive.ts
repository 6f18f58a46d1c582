import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import { realClock, sleep } from '#shared/clock.ts';
import { errorText } from '#shared/result.ts';
import { getEngineHost, log } from '../../mods/engine-host.ts';

const ATTEMPTS = 3;
const RETRY_DELAYS_MS = [1000, 3000];
const PAGE_LIMIT_MS = 30_000;
const USER_AGENT = 'kvr-desktop';

/** Fetches a page or record that names a download. Throws only without a response: an error status is one, too. */
export const fetchPage = (url: string): Promise<Response> =>
  getEngineHost().fetch(url, {
    headers: { 'User-Agent': USER_AGENT },
    signal: AbortSignal.timeout(PAGE_LIMIT_MS),
  });

/** The archive exists only during `work`. */
export async function withTemporaryArchive<T>(name: string, work: (path: string) => Promise<T>): Promise<T> {
  const path = join(getEngineHost().tempDir(), `${name}-${Date.now()}.zip`);
  try {
    return await work(path);
  } finally {
    await rm(path, { force: true }).catch(() => {});
  }
}

export interface Download {
  /** The prefix of its log lines. */
  name: string;
  gameId: string;
  /** Further fields for the log, as far as they are known by now. */
  facts: () => Record<string, unknown>;
  /** The message for the streamer after the last attempt. */
  explain: (detail: string) => string;
  signal: AbortSignal;
  clock?: Clock;
}

/** Removes the advice from an error text, since the final message has its own. */
const withoutAdvice = (detail: string): string =>
  detail.replace(/\s*Check your connection and try again\.$/, '').replace(/\.$/, '');

/** Release hosts are busy at times: three attempts, with a pause between them. */
export async function fetchPersistently<T>(
  { name, gameId, facts, explain, signal, clock = realClock }: Download,
  fetchOnce: () => Promise<T>,
): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      const answer = await fetchOnce();
      if (attempt > 1) log('info', `${name}: download succeeded after retry`, { gameId, attempt });
      return answer;
    } catch (error) {
      signal.throwIfAborted();
      const detail = errorText(error);
      const meta = { gameId, attempt, maxAttempts: ATTEMPTS, ...facts(), detail };
      log(attempt < ATTEMPTS ? 'warn' : 'error', `${name}: download failed`, meta);
      if (attempt === ATTEMPTS) throw new Error(explain(withoutAdvice(detail)), { cause: error });
      await sleep(clock, RETRY_DELAYS_MS[attempt - 1] ?? 0, signal);
    }
  }
}
