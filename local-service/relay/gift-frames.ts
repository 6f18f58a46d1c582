import { randomUUID } from 'node:crypto';
import type { LiveGiftPayload, LiveUser } from '#shared/live/events.ts';
import type { SeededGift } from '../gift-catalogue.ts';

export interface GiftOptions {
  count?: number;
  user?: LiveUser | null;
  /** Every frame comes twice, as it does on a bad line. */
  repeatFrames?: boolean;
}

/**
 * The frames of one gift. A combo tells its running total, and its last frame repeats the total with the end
 * mark; a gift that can't be combined is one frame for each.
 */
export function giftFrames(
  gift: SeededGift,
  { count = 1, user = null, repeatFrames = false }: GiftOptions = {},
): LiveGiftPayload[] {
  const common = {
    giftId: gift.platformGiftId,
    giftName: gift.name,
    giftType: gift.streakable ? 1 : 2,
    value: { amount: gift.coinValue, unit: 'diamonds' },
    giftImageUrl: gift.iconUrl ?? null,
    user,
  };
  if (!gift.streakable) {
    return Array.from({ length: count }, () => ({ ...common, repeatCount: 1, repeatEnd: true }));
  }
  const activityId = randomUUID();
  const totals = [...Array.from({ length: count }, (_, index) => index + 1), count];
  return totals.flatMap((repeatCount, index) => {
    const repeatEnd = index === count;
    const sent = { ...common, repeatCount, repeatEnd, activityId, eventId: randomUUID() };
    return repeatFrames ? [sent, sent] : [sent];
  });
}
