import { setImmediate as nextTurn } from 'node:timers/promises';
import { keyedQueue } from '#shared/async.ts';

/**
 * For work that sends or stores the newest state: one run at a time, and whoever asks meanwhile shares the next one.
 * A run begins after the present turn of the event loop, in which a gift's commands go out first.
 */
export function coalesced<T>(work: () => Promise<T>) {
  const inOrder = keyedQueue();
  let next: Promise<T> | null = null;

  async function begin(): Promise<T> {
    await nextTurn();
    next = null;
    return work();
  }

  return {
    run(): Promise<T> {
      next ??= inOrder('', begin);
      return next;
    },
    /** Resolves after the runs that were requested so far. */
    settled: (): Promise<void> => inOrder('', async () => {}),
  };
}
