/*
 * Turns the results of heartbeats into a connection status and a verdict for the caller. `expect`
 * notes the strike counter as a beat leaves, and the function it returns hands the answer to
 * `record`, which updates the counters in the closure. `onStatus` hears of a new state or cause,
 * not of repeats.
 */
import type { ConnectionStatus } from '#shared/account/connection.ts';
import type { Clock } from '#shared/clock.ts';
import type { ApiResult } from '#shared/result.ts';

const UNAUTHORIZED_STRIKES = 2;
const DEGRADED_AFTER_FAILURES = 2;
const SERVER_CODES = ['SERVER_ERROR', 'INTERNAL_ERROR', 'DB_ERROR', 'SERVICE_UNAVAILABLE'];

type Cause = 'net' | 'server';
export type Verdict = 'ok' | 'retry' | 'session-expired';

function causeOf(code: string): Cause | null {
  if (code === 'NETWORK_ERROR') return 'net';
  return SERVER_CODES.includes(code) ? 'server' : null;
}

interface Dependencies {
  clock: Pick<Clock, 'now'>;
  onStatus(status: ConnectionStatus): void;
}

/** Derives the connection's status from the heartbeats' results, and whether the sign-in is still valid. */
export function createHeartbeatMonitor({ clock, onStatus }: Dependencies) {
  let status: ConnectionStatus = { state: 'ok' };
  let failures = 0;
  let strikes = 0;
  /** Incremented with every strike, so that a heartbeat sent before the last one doesn't count again. */
  let struck = 0;

  function setStatus(next: ConnectionStatus): void {
    const isSame =
      next.state === 'degraded'
        ? status.state === 'degraded' && status.cause === next.cause
        : status.state === 'ok';
    if (isSame) return;
    status = next;
    onStatus(status);
  }

  function degrade(cause: Cause): void {
    failures += 1;
    if (failures < DEGRADED_AFTER_FAILURES) return;
    // A change of cause keeps the time at which the trouble began.
    const since = status.state === 'degraded' ? status.since : clock.now();
    setStatus({ state: 'degraded', cause, since });
  }

  function record(answer: ApiResult, struckBefore: number): Verdict {
    if (answer.ok) {
      failures = 0;
      strikes = 0;
      setStatus({ state: 'ok' });
      return 'ok';
    }
    if (answer.code === 'UNAUTHORIZED') {
      // A refusal proves that the service was reached, but only a good answer sets the status back
      // to ok.
      failures = 0;
      // Of two beats sent at counter 0 and both refused, the first raises it to 1; the second no
      // longer matches and adds no strike.
      if (struckBefore !== struck) return 'retry';
      struck += 1;
      strikes += 1;
      return strikes < UNAUTHORIZED_STRIKES ? 'retry' : 'session-expired';
    }
    strikes = 0;
    const cause = causeOf(answer.code);
    // Other codes leave the count alone: DB_ERROR, FORBIDDEN, DB_ERROR makes two failures and
    // degrades.
    if (cause) degrade(cause);
    return 'retry';
  }

  return {
    get status(): ConnectionStatus {
      return status;
    },
    /** Call it when a heartbeat is sent, and the returned function with the result. */
    expect(): (answer: ApiResult) => Verdict {
      const struckBefore = struck;
      return (answer) => record(answer, struckBefore);
    },
    // `struck` isn't reset, so a beat sent before an earlier strike still doesn't match.
    reset(): void {
      failures = 0;
      strikes = 0;
      setStatus({ state: 'ok' });
    },
  };
}
