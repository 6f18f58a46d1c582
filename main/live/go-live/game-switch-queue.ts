import { keyedQueue } from '#shared/async.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { Failure, IpcResult } from '#shared/result.ts';
import { fail } from '#shared/result.ts';

export const cancelledGameSwitch = (): Failure => fail('SWITCH_CANCELLED', GAME_FAILURES.switchOvertaken);

/** The session that a switch was asked for. */
export interface SwitchTicket {
  sessionId: string;
  /** That session still runs. */
  isSessionCurrent(): boolean;
  /** And nobody has asked for another game since. */
  isCurrent(): boolean;
}

/**
 * Switches of one session run one after another, and the newest request wins. Those of an ended session block nobody.
 */
export function createGameSwitchQueue(currentSession: () => string | null) {
  const inOrder = keyedQueue();
  let newest = 0;

  return async <T>(task: (ticket: SwitchTicket) => Promise<IpcResult<T>>): Promise<IpcResult<T>> => {
    const mine = ++newest;
    const sessionId = currentSession();
    if (!sessionId) return cancelledGameSwitch();
    const isSessionCurrent = () => currentSession() === sessionId;
    const isCurrent = () => isSessionCurrent() && mine === newest;
    return inOrder(sessionId, async () =>
      isCurrent() ? task({ sessionId, isSessionCurrent, isCurrent }) : cancelledGameSwitch(),
    );
  };
}
