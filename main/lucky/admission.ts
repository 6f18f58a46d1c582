import type { LiveSender } from '#shared/live/events.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlayNowResult } from '#shared/lucky/queue-state.ts';
import type { LuckyManualPlay, LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import { addToBacklog } from './backlog.ts';
import { manualContext, playConfig } from './candidates.ts';
import { noteDrop } from './drop-log.ts';
import { armExpiry, markHeld } from './holds.ts';
import { announceModFailing } from './mod-health.ts';
import { aheadOf } from './order.ts';
import { luckyOverflowAction } from './queue.ts';
import { schedulePush } from './queue-state.ts';
import { kick } from './stage.ts';
import type { Lucky } from './state.ts';
import { pausedReason } from './state.ts';

/** Returns true when the play was queued. */
export function enqueue(lucky: Lucky, item: LuckyQueueItem): boolean {
  if (!lucky.host.isFlagOn()) return false;
  const { kind } = item;
  const { queue, backlog } = lucky.kinds[kind];
  const { maxQueue, overflow, maxInstantBacklog } = playConfig(lucky, item);
  const isPaused = pausedReason(lucky, kind) !== null;
  lucky.arrival.set(item, ++lucky.arrivals);

  if (!queue.push(item, maxQueue)) {
    const action = luckyOverflowAction(item, overflow);
    if (action === 'instant' && !isPaused && backlog.length < maxInstantBacklog) addToBacklog(lucky, item);
    else if (action !== 'busy') noteDrop(lucky, kind, 'queue full');
    return false;
  }
  if (isPaused && !item.manual) {
    markHeld(lucky, kind);
    announceModFailing(lucky);
    armExpiry(lucky);
  }
  schedulePush(lucky, kind);
  kick(lucky);
  return true;
}

/** Checks the mode, since plays that only animate also have the source "test", and aren't limited. */
function hasTestPlay({ stage, kinds }: Lucky): boolean {
  const waiting = Object.values(kinds).flatMap(({ queue }) => queue.items());
  return [stage?.item, ...waiting].some((item) => item?.manual?.mode === 'test');
}

/** Checked before it is queued, so that the streamer can be told why it won't play. */
export function playNow(
  lucky: Lucky,
  kind: LuckyKind,
  manual: LuckyManualPlay,
  sender: LiveSender,
): LuckyPlayNowResult {
  const { mode, fireEvent } = manual;
  if (!lucky.host.isFlagOn()) return { status: 'skipped', reason: 'refused' };
  if (manualContext(lucky, kind, manual).eligible.length === 0)
    return { status: 'skipped', reason: 'no_eligible' };
  const item: LuckyQueueItem = {
    kind,
    source: mode === 'live' ? 'streamer' : 'test',
    trigger: 'gift',
    triggerId: null,
    sender,
    gift: null,
    manual,
    enqueuedAt: lucky.host.clock.now(),
    replacesPlayId: null,
  };
  const isSecondTest = mode === 'test' && hasTestPlay(lucky);
  if (isSecondTest || !enqueue(lucky, item)) return { status: 'skipped', reason: 'queue_busy' };
  const ahead = aheadOf(lucky, item);
  return {
    ...(ahead > 0 ? { status: 'queued', ahead } : { status: 'playing' }),
    ...((mode === 'animation' || !fireEvent) && { animationOnly: true }),
  };
}
