import { isNameless } from '#shared/live/events.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { LUCKY_UP_NEXT_MAX_NAMES } from '#shared/lucky/play-message.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import type { Lucky } from './state.ts';
import { pausedReason } from './state.ts';

/** A pause holds the viewers' plays; the streamer's own pass it. */
export function startable(lucky: Lucky, kind: LuckyKind): readonly LuckyQueueItem[] {
  const { queue, noProfile } = lucky.kinds[kind];
  const holds = pausedReason(lucky, kind) && (noProfile || !lucky.modFailing?.letsOneThrough);
  return holds ? queue.items().filter(({ manual }) => manual) : queue.items();
}

/** A play that was put back as a copy has no arrival number, and so goes first. */
function isOlder({ arrival }: Lucky, one: LuckyQueueItem, other: LuckyQueueItem): boolean {
  if (one.enqueuedAt !== other.enqueuedAt) return one.enqueuedAt < other.enqueuedAt;
  return (arrival.get(one) ?? 0) < (arrival.get(other) ?? 0);
}

export function chooseNext(lucky: Lucky): LuckyQueueItem | undefined {
  const [wheel] = startable(lucky, 'wheel');
  const [cards] = startable(lucky, 'cards');
  if (!wheel || !cards) return wheel ?? cards;
  return isOlder(lucky, cards, wheel) ? cards : wheel;
}

/** The plays that start before one that was just queued, the one on stage included. */
export function aheadOf(lucky: Lucky, item: LuckyQueueItem): number {
  const before = LUCKY_KINDS.flatMap((kind) => startable(lucky, kind)).filter((other) =>
    other.kind === item.kind ? other !== item : isOlder(lucky, other, item),
  );
  return before.length + (lucky.stage ? 1 : 0);
}

export const waitingCount = (lucky: Lucky): number =>
  LUCKY_KINDS.reduce((count, kind) => count + startable(lucky, kind).length, 0);

/** A combo queues many plays of one viewer, who counts once. An empty name is only counted. */
export function upNextQueue(lucky: Lucky, kind: LuckyKind) {
  const viewers = new Map(
    startable(lucky, kind).map(({ sender }) => [
      sender.username || sender.nickname,
      isNameless(sender) ? '' : sender.nickname,
    ]),
  );
  const upNextNames = [...viewers.values()].slice(0, LUCKY_UP_NEXT_MAX_NAMES);
  return { upNextNames, upNextMore: viewers.size - upNextNames.length };
}
