/*
 * Turns the seeded price lists into gift records once, and answers later questions from them.
 * TikTok gifts are read from comma-separated names under each price and then numbered; the gifts
 * of other platforms bring their own ids. Asking for a market derives a new list and leaves the
 * shared records as they are.
 */
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { OTHER_GIFTS } from './seed/other-gifts.ts';
import { ALWAYS_SINGLE, RETIRED, TIKTOK_GIFTS, UNAVAILABLE, WITHOUT_PICTURE } from './seed/tiktok-gifts.ts';

export interface SeededGift extends Gift {
  /** What the platform calls the gift in its events. */
  platformGiftId: number | string;
}

export interface GiftCatalogue {
  all: readonly SeededGift[];
  /** TikTok's list for one country; without one, the standard list. */
  inMarket(code?: string): SeededGift[];
}

/** The application calls the United Kingdom "uk". */
export const marketCode = (region: string): string => region.trim().toUpperCase().replace(/^UK$/, 'GB');

const SINGLE_FROM = 1000;
const FIRST_TIKTOK_ID = 5600;

/**
 * "Ice Cream" becomes `tiktok-ice-cream`. A run of other characters gives a single dash, so names
 * that differ only in punctuation would share an id.
 */
const tiktokId = (name: string) => `tiktok-${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}`;

/** `toUrl` completes the addresses of the pictures. */
export function buildGifts(toUrl: (path: string) => string): GiftCatalogue {
  const picture = (id: string) => toUrl(`/art/gift/${id.replace(/:/g, '-')}.svg`);

  const tiktok = Object.entries(TIKTOK_GIFTS).flatMap(([price, names]) =>
    names.split(',').map((text): Gift => {
      const name = text.trim();
      const id = tiktokId(name);
      const coinValue = Number(price);
      return {
        id,
        name,
        coinValue,
        ...(!WITHOUT_PICTURE.includes(name) && { iconUrl: picture(id) }),
        isActive: !RETIRED.includes(name),
        availability: UNAVAILABLE[name]?.includes('*') ? 'unavailable' : 'available',
        platform: 'tiktok',
        streakable: coinValue < SINGLE_FROM && !ALWAYS_SINGLE.includes(name),
      };
    }),
  );
  const others = Object.entries(OTHER_GIFTS).flatMap(([platform, rows]) =>
    rows.map(
      ([id, name, coinValue]): SeededGift => ({
        id,
        name,
        coinValue,
        iconUrl: picture(id),
        isActive: true,
        availability: 'available',
        platform: platform as LivePlatform,
        streakable: false,
        platformGiftId: id,
      }),
    ),
  );
  // The number follows from the position: the first gift gets 5600, the third 5602. A gift
  // inserted in the middle of the seed moves the numbers of all that come after it.
  const ofTiktok = tiktok.map((gift, index) => ({ ...gift, platformGiftId: FIRST_TIKTOK_ID + index }));
  return {
    all: [...ofTiktok, ...others],
    // Copies only the gifts that this market lacks; the others are the same objects as in `all`,
    // so callers must not change them.
    inMarket: (code = '') =>
      ofTiktok.map((gift) =>
        UNAVAILABLE[gift.name]?.includes(code) ? { ...gift, availability: 'unavailable' } : gift,
      ),
  };
}
