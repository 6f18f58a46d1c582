import { commandPace } from '#shared/games/engines.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { pickWeighted } from '#shared/lucky/pick.ts';
import { errorText } from '#shared/result.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import { isTriggerGone, liveContext } from './candidates.ts';
import { noteDrop } from './drop-log.ts';
import { deliver } from './firing.ts';
import { openPlay } from './plays.ts';
import { schedulePush } from './queue-state.ts';
import type { DropReason, Lucky } from './state.ts';
import { pausedReason } from './state.ts';

export function addToBacklog(lucky: Lucky, item: LuckyQueueItem): void {
  const { backlog, backlogTimer } = lucky.kinds[item.kind];
  backlog.push(item);
  backlogTimer.ensure(0, () => drainBacklog(lucky, item.kind));
  schedulePush(lucky, item.kind);
}

function drainBacklog(lucky: Lucky, kind: LuckyKind): void {
  const { host } = lucky;
  const { backlog, backlogTimer } = lucky.kinds[kind];
  const item = backlog.shift();
  if (!item) return;
  // Armed even when the backlog is empty now, so that gifts that come one by one keep the same distance.
  backlogTimer.arm(commandPace(host.getLiveCatalog()?.engine).backlogMs, () => drainBacklog(lucky, kind));
  schedulePush(lucky, kind);
  try {
    const refusal = fireInstant(lucky, item);
    if (refusal) noteDrop(lucky, kind, refusal);
  } catch (error) {
    host.log('error', 'Vizar: instant fire failed', { kind, error: errorText(error) });
  }
}

/** Picks and fires without the stage, or returns why not. */
function fireInstant(lucky: Lucky, item: LuckyQueueItem): DropReason | null {
  const { host } = lucky;
  if (!host.isFlagOn()) return 'turned off';
  const context = liveContext(lucky, item.kind, { instant: true });
  if (!context) return 'not live on a game';
  if (!host.getWidget(item.kind)?.enabled || pausedReason(lucky, item.kind)) return 'queue full';
  if (isTriggerGone(lucky, item)) return 'trigger removed';
  const winner = pickWeighted(context.eligible, host.randomInt);
  if (!winner) return 'queue full';
  deliver(lucky, openPlay(lucky, { playId: host.newPlayId(), item, instant: true }, context.catalog, winner));
  return null;
}
