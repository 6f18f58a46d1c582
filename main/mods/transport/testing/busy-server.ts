import { keyedQueue } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';

/** Does one thing after another, also for those who have left. */
export function busyServer(clock: Clock, workMs: number) {
  const server = { runs: 0 };
  const inOrder = keyedQueue();
  const request = (_: string, { signal }: RequestInit = {}) =>
    new Promise<Response>((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(signal.reason));
      void inOrder('', async () => {
        await wait(clock, workMs);
        server.runs += 1;
        resolve(new Response());
      });
    });
  return { server, request };
}
