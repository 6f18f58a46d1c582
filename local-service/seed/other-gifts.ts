import type { LivePlatform } from '#shared/live/platforms.ts';

type GiftRow = readonly [id: string, name: string, price: number];

const tiers = (highest: number) => Array.from({ length: highest }, (_, index) => index + 1);
const slug = (name: string) => name.toLowerCase().replace(/[^a-z0-9]+/g, '-');

const YOUTUBE_JEWELS: readonly (readonly [name: string, jewels: number])[] = [
  ['Clapping Hands', 2],
  ['Tiny Heart', 2],
  ['High Five', 5],
  ['Party Popper', 5],
  ['Cookie', 10],
  ['Soap Bubbles', 10],
  ['Rubber Duck', 20],
  ['Paper Boat', 20],
  ['Hot Chocolate', 30],
  ['Drum Roll', 50],
  ['Shooting Star', 50],
  ['Sleepy Fox', 99],
  ['Pizza Slice', 100],
  ['Skateboard', 150],
  ['Neon Sign', 200],
  ['Hot Air Balloon', 300],
  ['Dancing Robot', 499],
  ['Golden Mic', 500],
  ['Treasure Chest', 700],
  ['Snow Day', 999],
  ['Rocket', 1000],
  ['Whale Song', 1500],
  ['Night Train', 2500],
  ['Comet', 4999],
  ['Big Finale', 5000],
];

const KICKS: readonly (readonly [price: number, names: string])[] = [
  [1, 'Hype, Wave, Nod, Green Apple, Sip, Thumbs'],
  [10, 'Rage Quit, Pickle, Snack Break, Headset, Hot Sauce, Sock'],
  [50, 'Full Send, Spray Can, Cassette, Sneaker'],
  [100, 'Boom, Pinata, Turbo, Stage Dive, Cheese Wheel, Moon Boots'],
  [500, 'Flex, Jackpot, Speedrun, Loud Horn, Goat'],
  [1000, 'Mic Drop, Monster Truck, Laser Show, Volcano'],
  [2500, 'Overtime, Slam Dunk, Gold Tooth'],
  [5000, 'Hype Train, Tidal Wave, Big Green Machine'],
  [10_000, 'Standing Ovation, Fireball, Legend'],
];

/** The ids are what the platforms' own events are called, so they need no translation. */
export const OTHER_GIFTS: Readonly<Record<Exclude<LivePlatform, 'tiktok'>, readonly GiftRow[]>> = {
  youtube: [
    ...tiers(7).map((tier): GiftRow => [`yt:superchat:t${tier}`, `Super Chat (Tier ${tier})`, 0]),
    ...tiers(7).map((tier): GiftRow => [`yt:supersticker:t${tier}`, `Super Sticker (Tier ${tier})`, 0]),
    ['yt:gift-membership', 'Gifted membership', 0],
    ...YOUTUBE_JEWELS.map(([name, price]): GiftRow => [`yt:gift:${slug(name)}`, name, price]),
  ],
  twitch: [
    ['twitch:cheer:t1', 'Cheer 1+', 1],
    ['twitch:cheer:t2', 'Cheer 100+', 100],
    ['twitch:cheer:t3', 'Cheer 1,000+', 1000],
    ['twitch:cheer:t4', 'Cheer 5,000+', 5000],
    ['twitch:cheer:t5', 'Cheer 10,000+', 10_000],
    ...tiers(3).map((tier): GiftRow => [`twitch:sub-gift:t${tier}`, `Gifted Tier ${tier} sub`, 0]),
  ],
  kick: KICKS.flatMap(([price, names]) =>
    names.split(', ').map((name): GiftRow => [`kick:gift:${slug(name)}`, name, price]),
  ),
};
