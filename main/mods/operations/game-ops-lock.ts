import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';

const GAME_OP_DEADLINE_MS = 10 * 60_000;
/** How long a stopped operation may take to roll back before the next one starts. */
const ROLL_BACK_LIMIT_MS = 5000;

export class GameOpTimeoutError extends CodedError {
  override readonly name = 'GameOpTimeoutError';
  constructor(deadlineMs: number) {
    super(
      'GAME_OP_TIMEOUT',
      fillParams(GAME_FAILURES.tookTooLong, { count: Math.round(deadlineMs / 60_000) }),
    );
  }
}

/**
 * Operations that change game folders run one at a time, each under a deadline. At the deadline the caller gets a
 * failure and the operation is aborted; the next one starts when it has rolled back.
 */
export function createGameOpsLock(clock: Clock = realClock) {
  let tail: Promise<unknown> = Promise.resolve();
  let running: AbortController | null = null;
  let closing: CodedError | null = null;

  function withGameOpsLock<T>(
    operation: (signal: AbortSignal) => Promise<T>,
    { deadlineMs = GAME_OP_DEADLINE_MS }: { deadlineMs?: number } = {},
  ): Promise<T> {
    return new Promise<T>((resolve, reject) => {
      tail = tail.then(async () => {
        if (closing) return reject(closing);
        const abort = new AbortController();
        running = abort;
        const stopped = new Promise<void>((release) => {
          abort.signal.addEventListener('abort', () => {
            reject(abort.signal.reason);
            clock.after(ROLL_BACK_LIMIT_MS, release);
          });
        });
        const cancelDeadline = clock.after(deadlineMs, () => abort.abort(new GameOpTimeoutError(deadlineMs)));
        const settled = Promise.resolve()
          .then(() => operation(abort.signal))
          .then(resolve, reject);
        await Promise.race([settled, stopped]);
        cancelDeadline();
        running = null;
      });
    });
  }

  /** For the shutdown: the running operation rolls back, and none follows it. */
  async function stopGameOps(): Promise<void> {
    closing = new CodedError('STOPPED', GAME_FAILURES.closing);
    running?.abort(closing);
    await tail;
  }

  return { withGameOpsLock, stopGameOps, isGameOpRunning: (): boolean => running !== null };
}

export const { withGameOpsLock, stopGameOps, isGameOpRunning } = createGameOpsLock();
