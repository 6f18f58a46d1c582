import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import type { ApiResult, Failure } from '#shared/result.ts';

const RETRY_DELAYS_MS = [250, 750, 15_000];
const REFUSED = ['UNAUTHORIZED', 'FORBIDDEN'];

/** What a refresh belongs to; null while no session runs. */
export interface LiveScope {
  sessionId: string;
  gameId: string | null;
}

interface Options<T> {
  scope(): LiveScope | null;
  load(scope: LiveScope): Promise<ApiResult<T>>;
  apply(data: T): void;
  /** Called at a refresh's first failure; it is retried. */
  failed?(failure: Failure): void;
  clock: Clock;
}

/** Keeps one list of the running session in sync with the service. */
export interface LiveRefresher<T> {
  /** After an edit: reads the list again in the background, until it has arrived. */
  refresh(): void;
  /** The number of edits so far. Take it before reading the list in another way. */
  mark(): number;
  /** Applies a list that was read since `mark`. If it was edited meanwhile, it is read again instead. */
  take(mark: number, data: T): void;
}

/**
 * Only the newest refresh counts, and only for the session and the game that it was asked for: an older answer would
 * bring deleted rules back, or put one game's rules into another.
 */
export function createLiveRefresher<T>({ scope, load, apply, failed, clock }: Options<T>): LiveRefresher<T> {
  let newest = 0;

  async function run(mine: number): Promise<void> {
    let failures = 0;
    for (;;) {
      const begun = scope();
      if (!begun) return;
      const answer = await load(begun);
      const present = scope();
      if (mine !== newest || present?.sessionId !== begun.sessionId) return;
      if (present.gameId !== begun.gameId) continue;
      if (answer.ok) return apply(answer.data);
      if (!failures) failed?.(answer);
      if (REFUSED.includes(answer.code)) return;
      const delay = RETRY_DELAYS_MS[failures++] ?? RETRY_DELAYS_MS.at(-1) ?? 0;
      await wait(clock, delay);
      if (mine !== newest) return;
    }
  }

  const refresh = () => void run(++newest);
  return {
    refresh,
    mark: () => newest,
    take(mark, data) {
      if (mark !== newest) return refresh();
      newest += 1;
      apply(data);
    },
  };
}
