import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import { noteDrop } from './drop-log.ts';
import { schedulePush } from './queue-state.ts';
import { kick } from './stage.ts';
import type { Lucky } from './state.ts';
import { nextRestEnd, pausedReason } from './state.ts';

export function markHeld({ kinds, host }: Lucky, kind: LuckyKind): void {
  kinds[kind].heldSince ??= host.clock.now();
}

function dropIdleHoldClock(lucky: Lucky, kind: LuckyKind): void {
  const own = lucky.kinds[kind];
  if (!pausedReason(lucky, kind) && !own.queue.hasLiveItems()) own.heldSince = null;
}

/** The time limit runs only during a pause, so that a long combo loses nothing while it is played out. */
const holdClock = (lucky: Lucky, kind: LuckyKind): number | null =>
  pausedReason(lucky, kind) ? lucky.kinds[kind].heldSince : null;

export function expireAll(lucky: Lucky): void {
  for (const kind of LUCKY_KINDS) {
    dropIdleHoldClock(lucky, kind);
    const heldSince = holdClock(lucky, kind);
    if (heldSince === null) continue;
    const expired = lucky.kinds[kind].queue.expireHeld(lucky.host.clock.now(), heldSince);
    noteDrop(lucky, kind, 'waited too long', expired.length);
  }
}

export function armExpiry(lucky: Lucky): void {
  lucky.expiryTimer.cancel();
  const times = LUCKY_KINDS.flatMap((kind) => {
    const heldSince = holdClock(lucky, kind);
    return heldSince === null ? [] : (lucky.kinds[kind].queue.nextHeldExpiry(heldSince) ?? []);
  });
  if (times.length === 0) return;
  lucky.expiryTimer.arm(Math.min(...times) - lucky.host.clock.now(), () => {
    expireAll(lucky);
    armExpiry(lucky);
  });
}

/** Nothing can be picked for a viewer's play: it goes back to the head of its queue, and its kind pauses. */
export function holdForProfile(lucky: Lucky, item: LuckyQueueItem, gameId: string): void {
  const { host } = lucky;
  const { kind } = item;
  const own = lucky.kinds[kind];
  const now = host.clock.now();
  const restEnd = nextRestEnd(lucky, kind, gameId);
  const resting = restEnd !== null;
  own.queue.unshift(item);
  own.noProfile = true;
  // A rest is longer than the time limit, which therefore counts from the rest's end.
  own.heldSince = restEnd ?? Math.min(own.heldSince ?? now, now);
  if (resting) own.recheckTimer.arm(restEnd - now, () => reevaluate(lucky, kind));
  else own.recheckTimer.cancel();

  if (own.noticedGames.has(gameId)) return;
  own.noticedGames.add(gameId);
  host.log('info', 'Vizar: plays held, the live game has no usable profile', { kind, gameId, resting });
  host.notify({ type: 'no_profile', kind, gameId, ...(resting && { resting }) });
}

/** Retries the held plays. Their time limit isn't reset, so that autosaves never make viewers wait longer. */
export function reevaluate(lucky: Lucky, kind: LuckyKind): void {
  const own = lucky.kinds[kind];
  // The flag, not `pausedReason`, in which a failing mod hides it.
  if (!own.noProfile) return;
  own.noProfile = false;
  dropIdleHoldClock(lucky, kind);
  schedulePush(lucky, kind);
  kick(lucky);
}

/** Ends the pause for good: the next one starts a new clock. */
export function liftNoProfile(lucky: Lucky, kind: LuckyKind): void {
  const own = lucky.kinds[kind];
  own.noProfile = false;
  if (!lucky.modFailing) own.heldSince = null;
}
