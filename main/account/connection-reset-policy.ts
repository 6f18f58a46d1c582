import type { Clock } from '#shared/clock.ts';
import type { ApiResult } from '#shared/result.ts';

const RESET_CONNECTIONS_AFTER_FAILURES = 2;
const RESET_CONNECTIONS_COOLDOWN_MS = 300_000;

interface Dependencies {
  clock: Pick<Clock, 'now'>;
  /** An upload or a download is in progress, and would be cut off. */
  isTransferring(): boolean;
}

/**
 * Decides when the pooled connections are to be dropped: after a change of network they may hang while a new one would
 * work.
 */
export function createConnectionResetPolicy({ clock, isTransferring }: Dependencies) {
  let failures = 0;
  let lastReset = Number.NEGATIVE_INFINITY;

  /** Takes a heartbeat's result. Returns true when the connections should be dropped now. */
  return function record(answer: ApiResult): boolean {
    failures = !answer.ok && answer.code === 'NETWORK_ERROR' ? failures + 1 : 0;
    if (failures < RESET_CONNECTIONS_AFTER_FAILURES) return false;
    // The next failure checks this again.
    if (clock.now() - lastReset < RESET_CONNECTIONS_COOLDOWN_MS || isTransferring()) return false;
    lastReset = clock.now();
    failures = 0;
    return true;
  };
}
