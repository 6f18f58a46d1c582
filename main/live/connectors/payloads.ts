import type { LiveGiftPayload, LiveUser } from '#shared/live/events.ts';

type Gift = Pick<LiveGiftPayload, 'giftId' | 'giftName' | 'value'> & {
  user: LiveUser | null;
  giftImageUrl?: string | null;
};

/** A gift that comes in one piece: one event is one unit. */
export const atomicGift = ({ giftImageUrl = null, ...gift }: Gift): LiveGiftPayload => ({
  ...gift,
  giftImageUrl,
  giftType: 0,
  repeatCount: 1,
  repeatEnd: true,
});

export const mentionsName = (text: string): boolean => /@[A-Za-z0-9_.]/.test(text);
