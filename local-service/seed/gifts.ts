import type { Gift } from '#shared/catalogue.ts';

/** Name and price; "single" when every frame is a gift of its own. */
const TIKTOK: readonly (readonly [name: string, coins: number, single?: 'single'])[] = [
  ['Rose', 1],
  ['TikTok', 1],
  ['GG', 1],
  ['Ice Cream Cone', 1],
  ['Finger Heart', 5],
  ['Coffee', 5],
  ['Perfume', 20],
  ['Doughnut', 30],
  ['Paper Crane', 99],
  ['Cap', 99],
  ['Hand Hearts', 100],
  ['Confetti', 100],
  ['Hand Heart', 199],
  ['Sunglasses', 199],
  ['Corgi', 299],
  ['Money Gun', 500],
  ['Swan', 699, 'single'],
  ['Galaxy', 1000],
  ['Fireworks', 1088, 'single'],
  ['Whale Diving', 2150, 'single'],
  ['Motorcycle', 2988, 'single'],
  ['Private Jet', 4888, 'single'],
  ['Castle Fantasy', 20_000, 'single'],
  ['Lion', 29_999, 'single'],
  ['TikTok Universe', 44_999, 'single'],
];

export interface SeededGift extends Gift {
  /** What the platform calls the gift in its events. */
  platformGiftId: number;
}

const idOf = (name: string) => name.toLowerCase().replace(/[^a-z0-9]+/g, '-');

export const GIFTS: readonly SeededGift[] = TIKTOK.map(([name, coinValue, single], index) => ({
  id: `tiktok-${idOf(name)}`,
  name,
  coinValue,
  isActive: true,
  availability: 'available',
  platform: 'tiktok',
  streakable: !single,
  platformGiftId: 5600 + index,
}));
