import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';

/** Who sent the most valuable single gift of the stream. Of equals the first one stays. */
export function trackTopGifter(
  live: Live,
  { value, sender, giftName, giftImageUrl }: NormalizedGiftEvent,
): void {
  const { session, deps } = live;
  const { amount, unit } = value ?? { amount: 0, unit: 'none' };
  if (!(amount > session.topGiftValue)) return;
  session.topGiftValue = amount;
  const { nickname, userPicture: avatarUrl } = sender;
  void deps.service.post('/api/overlay-top-gifter', {
    nickname,
    avatarUrl,
    giftImageUrl,
    giftName,
    value: amount,
    unit,
  });
}
