/*
 * Builds the snapshot of one kind's queue that goes to the host, and pushes it when it has
 * changed. `getQueueState` reads the shared stage, the kind's own queue and its rests without
 * changing them. `schedulePush` runs it from the kind's push timer, and `scheduleBothPushes` does
 * so for both kinds, because a change on the stage also alters what the other kind is waiting on.
 */
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyQueuedPlay, LuckyQueueState } from '#shared/lucky/queue-state.ts';
import { LUCKY_QUEUE_STATE_LIMIT } from '#shared/lucky/queue-state.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import { hasCatalogueName } from './candidates.ts';
import { startable } from './order.ts';
import type { Lucky } from './state.ts';
import { nextRestEnd, pausedReason, restingEntries } from './state.ts';

const person = ({ sender, source }: LuckyQueueItem): LuckyQueuedPlay => ({
  nickname: sender.nickname,
  source,
});

export function getQueueState(lucky: Lucky, kind: LuckyKind): LuckyQueueState {
  const { host, stage } = lucky;
  const { queue, backlog, dropped } = lucky.kinds[kind];
  // Both kinds share one stage, so a play of the other kind leaves this null and the state falls
  // to paused or idle.
  const own = stage?.item.kind === kind ? stage : null;
  const paused = pausedReason(lucky, kind);
  // With a wheel play on stage and a startable cards play in the queue, cards reports `idle` plus
  // `waitingOn: 'wheel'`. A paused kind reports its pause instead.
  const isWaiting = stage && !own && !paused && startable(lucky, kind).length > 0;
  // Copies, so the snapshot doesn't share objects with the live set of rests.
  const resting = restingEntries(lucky, kind).map((rest) => ({ ...rest }));
  // Only a `no_profile` pause can have a known end, and only when an entry rests on the active
  // game.
  const pausedUntil = paused === 'no_profile' ? nextRestEnd(lucky, kind, host.getActiveGameId()) : null;
  const play = own?.play;
  const offStage = paused ? 'paused' : 'idle';
  return {
    kind,
    state: own ? 'playing' : offStage,
    ...(paused && { pausedReason: paused }),
    ...(isWaiting && { waitingOn: stage.item.kind }),
    ...(host.isConfigUnavailable() && { configUnavailable: true }),
    ...(resting.length > 0 && { resting }),
    ...(pausedUntil !== null && { pausedUntil }),
    inFlight: own && {
      ...person(own.item),
      playId: own.playId,
      ...(play?.label && { label: play.label }),
      ...(play && hasCatalogueName(play) && { isCatalogueName: true }),
    },
    queued: queue.items().slice(0, LUCKY_QUEUE_STATE_LIMIT).map(person),
    queuedTotal: queue.size,
    dropped,
    instantBacklog: backlog.length,
  };
}

/** A burst of changes makes one push, and only when the state differs from the last one. */
export function schedulePush(lucky: Lucky, kind: LuckyKind): void {
  const own = lucky.kinds[kind];
  own.pushTimer.ensure(0, () => {
    // The pending start pushes both kinds; between two plays the interface would flicker to idle.
    if (!lucky.stage && lucky.startTimer.isArmed) return;
    // Read when the timer fires, so the push holds the state after the whole burst.
    const state = getQueueState(lucky, kind);
    const serialised = JSON.stringify(state);
    if (serialised === own.lastPushed) return;
    own.lastPushed = serialised;
    lucky.host.pushQueueState(state);
  });
}

export function scheduleBothPushes(lucky: Lucky): void {
  for (const kind of LUCKY_KINDS) schedulePush(lucky, kind);
}
