import type { Clock } from '#shared/clock.ts';
import { realClock, wait } from '#shared/clock.ts';
import type { ApiResult } from '#shared/result.ts';

const REFUSED = ['UNAUTHORIZED', 'FORBIDDEN'];

export interface RetryOptions {
  attempts?: number;
  /** The wait before each further attempt; the last one repeats. */
  delaysMs?: readonly number[];
  clock?: Clock;
}

/** Retries after a temporary failure; a refusal is final. */
export async function getWithRetry<T>(
  get: () => Promise<ApiResult<T>>,
  { attempts = 3, delaysMs = [250, 750], clock = realClock }: RetryOptions = {},
): Promise<ApiResult<T>> {
  for (let made = 1; ; made++) {
    const answer = await get();
    if (answer.ok || made >= attempts || REFUSED.includes(answer.code)) return answer;
    const delay = delaysMs[made - 1] ?? delaysMs.at(-1) ?? 0;
    if (delay) await wait(clock, delay);
  }
}
