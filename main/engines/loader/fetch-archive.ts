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

/** A page or record that names a download. Fails when nobody answers; every status is an answer. */
export const fetchPage = (url: string): Promise<Response> =>
  getEngineHost().fetch(url, {
    headers: { 'User-Agent': USER_AGENT },
    signal: AbortSignal.timeout(PAGE_LIMIT_MS),
  });

/** For the work with a downloaded archive, which is gone afterwards. */
export async function withTemporaryArchive<T>(name: string, work: (path: string) => Promise<T>): Promise<T> {
  const path = join(getEngineHost().tempDir(), `${name}-${Date.now()}.zip`);
  try {
    return await work(path);
  } finally {
    await rm(path, { force: true }).catch(() => {});
  }
}

export interface Download {
  /** Begins its lines in the log. */
  name: string;
  gameId: string;
  /** Further facts for the log, as far as they are known by now. */
  facts: () => Record<string, unknown>;
  /** What the streamer is told after the last attempt. */
  explain: (detail: string) => string;
  signal: AbortSignal;
  clock?: Clock;
}

/** The message that follows says by itself what to do. */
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
