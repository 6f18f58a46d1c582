import type { Push } from '#shared/channels/table.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { ok, toFailure } from '#shared/result.ts';
import { commandLineOf, listRunningProcesses } from '../../../mods/diagnose/process-scan.ts';
import { getGameRuntime } from '../../../mods/game-registry.ts';
import type { Machine } from '../../../mods/machine.ts';
import { thisMachine } from '../../../mods/machine.ts';
import type { GameInbox } from '../../../mods/transport/command-transport.ts';
import { blackOps3Context } from './context.ts';
import type { DeliverEvents } from './delivery.ts';
import { deliverWithPowerShell } from './delivery.ts';
import { BlackOps3DispatchQueue } from './dispatch-queue.ts';
import type { RunScan } from './game-run.ts';
import { createHealthCheck } from './health.ts';

interface Dependencies {
  /** Where the events' sequence numbers are stored. */
  folder: string;
  machine?: Pick<Machine, 'platform' | 'run'>;
  deliver?: DeliverEvents;
  processes?: RunScan;
  clock?: Clock;
}

export interface BlackOps3Inbox extends GameInbox {
  /** Drops the events that a game hasn't taken yet; without a game, those of all. */
  drop(gameId?: string): void;
}

/** Black Ops III has no HTTP bridge: its mod reads events from a file in its folder. */
export function createBlackOps3Inbox({
  folder,
  machine = thisMachine,
  deliver = deliverWithPowerShell(machine),
  processes = { listRunningProcesses, commandLineOf },
  clock = realClock,
}: Dependencies): BlackOps3Inbox {
  const queue = new BlackOps3DispatchQueue({ folder, deliver, clock });

  const dispatchBlackOps3Event: GameInbox['dispatch'] = async (gameId, command, params) => {
    try {
      const context = blackOps3Context(gameId);
      const { sequence } = await queue.enqueue(context.gameId, context.installPath, command, params);
      const message = `Black Ops III acknowledged ${command} (sequence ${sequence}).`;
      return ok({ success: true, message, resultCode: 0 });
    } catch (error) {
      return toFailure(error, 'MOD_DISPATCH_FAILED');
    }
  };

  return {
    dispatch: dispatchBlackOps3Event,
    health: createHealthCheck({ processes, clock, isWaiting: queue.isWaitingForWindow }),
    drop: (gameId) => queue.drop(gameId && (getGameRuntime(gameId)?.id ?? gameId)),
  };
}

/**
 * Forwards the live session's pushes, and calls `left` with the game that it has left: by its end, or for another game.
 */
export function watchGameLeft(
  push: Push,
  activeGame: () => string | null,
  left: (gameId: string) => void,
): Push {
  let last: string | null = null;
  return (channel, payload) => {
    push(channel, payload);
    const present = activeGame();
    if (last !== null && last !== present) left(last);
    last = present;
  };
}
