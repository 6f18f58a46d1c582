import type { LuckyPlayConfig } from '#shared/lucky/play-config.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';

/** How long a pause may hold a viewer's play. */
const LUCKY_QUEUE_ITEM_TTL_MS = 300_000;

export const isViewers = (item: LuckyQueueItem): boolean => item.manual === null;

const expiryOf = (item: LuckyQueueItem, heldSince: number): number =>
  Math.max(item.enqueuedAt, heldSince) + LUCKY_QUEUE_ITEM_TTL_MS;

/** What a play does when its queue is full. A gift was paid for, so it may fire without its animation. */
export function luckyOverflowAction(
  { manual, source }: LuckyQueueItem,
  overflow: LuckyPlayConfig['overflow'],
): 'busy' | 'instant' | 'drop' {
  if (manual) return 'busy';
  return source === 'gift' ? overflow : 'drop';
}

/** The waiting plays of one kind, oldest first. Items are compared by identity. */
export class LuckyQueue {
  private list: LuckyQueueItem[] = [];

  get size(): number {
    return this.list.length;
  }

  items(): readonly LuckyQueueItem[] {
    return this.list;
  }

  /** False when the queue is full. */
  push(item: LuckyQueueItem, maxQueue: number): boolean {
    if (this.size >= Math.max(1, maxQueue)) return false;
    this.list.push(item);
    return true;
  }

  /** For a play that was admitted before, so the cap doesn't apply. */
  unshift(item: LuckyQueueItem): void {
    this.list.unshift(item);
  }

  remove(item: LuckyQueueItem): void {
    this.removeWhere((other) => other === item);
  }

  removeWhere(matches: (item: LuckyQueueItem) => boolean): LuckyQueueItem[] {
    const removed = this.list.filter(matches);
    this.list = this.list.filter((item) => !matches(item));
    return removed;
  }

  hasLiveItems(): boolean {
    return this.list.some(isViewers);
  }

  /** The streamer's own plays pass a pause, and never expire. */
  expireHeld(now: number, heldSince: number): LuckyQueueItem[] {
    return this.removeWhere((item) => isViewers(item) && expiryOf(item, heldSince) <= now);
  }

  nextHeldExpiry(heldSince: number): number | null {
    const times = this.list.filter(isViewers).map((item) => expiryOf(item, heldSince));
    return times.length > 0 ? Math.min(...times) : null;
  }
}
