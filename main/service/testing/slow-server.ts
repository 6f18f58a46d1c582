import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';

/** Chromium opens six connections to an origin; further requests wait inside while their time limits run. */
export function slowServer(clock: Clock, workMs: number) {
  const server = { connections: 0, runs: 0 };
  async function request(_: string, { signal }: RequestInit = {}): Promise<Response> {
    const aborted = new Promise<never>((_, reject) =>
      signal?.addEventListener('abort', () => reject(signal.reason)),
    );
    while (server.connections === 6) await Promise.race([wait(clock, 100), aborted]);
    server.connections += 1;
    server.runs += 1;
    await Promise.race([wait(clock, workMs), aborted]).finally(() => (server.connections -= 1));
    return new Response();
  }
  return { server, request };
}
