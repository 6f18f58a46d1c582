import { errorText } from '#shared/result.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { GiftArrival } from '../gift-intake.ts';
import type { Live } from '../live.ts';
import { livePlatform } from '../status.ts';

/**
 * Each unit is reported once: in the report of its combo, or in the post of its frame. A combo whose report has begun
 * stays there, even if the flag is switched off. True: the unit is in the report.
 */
export function routeGiftReport(live: Live, gift: NormalizedGiftEvent): boolean {
  const isContinued = live.session.giftReports.isOpen(gift.activityKey);
  if (!isContinued && !live.deps.isEnabled('gifts.events-reporting')) return false;
  return observeGiftReport(live, gift) || isContinued;
}

function observeGiftReport(live: Live, gift: NormalizedGiftEvent): boolean {
  const { sessionId, session, deps } = live;
  if (!sessionId) return false;
  const { value, user, senderKey, canonicalGiftId } = gift;
  try {
    session.giftReports.observe({
      sessionId,
      platform: livePlatform(live),
      platformGiftId: gift.giftId,
      giftId: canonicalGiftId,
      giftName: gift.reportGiftName,
      newUnits: gift.newUnits,
      endsStreak: gift.endsStreak,
      activityKey: gift.activityKey,
      streakKey: `${senderKey}-${canonicalGiftId}`,
      atomic: gift.catalogAtomic,
      value: value?.amount > 0 && value.unit !== 'none' ? { amount: value.amount, unit: value.unit } : null,
      sender: user && {
        platformId: blankAsNull(user.id),
        handle: blankAsNull(user.handle),
        displayName: blankAsNull(user.displayName),
      },
    });
    return true;
  } catch (error) {
    deps.log('warn', 'Live: gift report aggregation failed', { error: errorText(error) });
    return false;
  }
}

const blankAsNull = (text: string | null | undefined): string | null => (text?.trim() ? text : null);

/** The older report: one post for each frame. */
export function postGiftFrame(live: Live, { isReported, newUnits, ...gift }: GiftArrival): void {
  if (isReported || newUnits === 0 || !live.sessionId) return;
  const { giftName, gifterName, canonicalGiftId: giftId } = gift;
  live.deps.reportGift(live.sessionId, { giftName, gifterName, giftId });
}
