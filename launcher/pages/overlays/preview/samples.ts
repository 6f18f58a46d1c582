import type { Gift } from '#shared/games/catalogue.ts';
import { clamp } from '#shared/limits.ts';
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import { LEADER_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { OverlayState } from '#shared/stream-overlays/records.ts';
import type {
  BalloonPopState,
  GiftLogState,
  KingOfTheHillState,
  LeaderState,
} from '#shared/stream-overlays/states.ts';
import type { KindOverlayType } from '../families.ts';

export interface SampleGift {
  name: string;
  image: string | null;
  value: number;
}

export interface SampleGifts {
  small: SampleGift;
  big: SampleGift;
}

interface SampleOptions {
  /** The places of a leader list. */
  count: number;
  gifts: SampleGifts;
}

const NAMES = ['Mia', 'Leo', 'Ava', 'Kai', 'Zoe', 'Sam', 'Noah', 'Ivy', 'Max', 'Ruby'] as const;
const SAMPLE_COINS = [4999, 1500, 700, 299, 150, 99, 30, 10, 5, 1];
const SAMPLE_LIKES = [2480, 1720, 960, 610, 420, 300, 210, 150, 90, 40];
const SAMPLE_JAR_DROPS = 34;
const STREAM = 'sample';

/** The sample viewers in turn, round and round. */
export const sampleViewer = (index: number): OverlayViewer => ({
  name: NAMES[index % NAMES.length] ?? NAMES[0],
  avatar: null,
});

/** They stand in for a catalogue that is still to come, or has none to show. */
export const FALLBACK_GIFTS: SampleGifts = {
  small: { name: 'Rose', image: null, value: 1 },
  big: { name: 'Galaxy', image: null, value: 1000 },
};

export function pickSampleGifts(
  catalogue: readonly Pick<Gift, 'name' | 'iconUrl' | 'coinValue' | 'isActive'>[],
): SampleGifts {
  const usable = catalogue
    .flatMap(({ name, iconUrl, coinValue, isActive }) =>
      isActive && iconUrl && coinValue > 0 ? [{ name, image: iconUrl, value: coinValue }] : [],
    )
    .sort((a, b) => a.value - b.value);
  return {
    small: usable[0] ?? FALLBACK_GIFTS.small,
    big: usable.findLast(({ value }) => value >= 500 && value <= 5000) ?? usable.at(-1) ?? FALLBACK_GIFTS.big,
  };
}

/** The small gift has index 0, the big one 1. */
const pictureTable = ({ small, big }: SampleGifts) =>
  [small, big].map(({ image, value }) => ({ image, value }));

function leaders(values: number[], count: number): LeaderState {
  const slots = clamp(count, LEADER_LIMITS.count);
  const entries = values.slice(0, slots).map((value, index) => ({ viewer: sampleViewer(index), value }));
  return { entries, slots, visible: true };
}

const giftLog = (gifts: SampleGifts, length: number, isBig: (index: number) => boolean): GiftLogState => ({
  stream: STREAM,
  seq: length,
  gifts: pictureTable(gifts),
  drops: Array.from({ length }, (_, index) => [index + 1, isBig(index) ? 1 : 0]),
  visible: true,
});

const balloon = (gifts: SampleGifts): BalloonPopState => ({
  stream: STREAM,
  seq: 8,
  pops: 0,
  level: 560,
  gifts: pictureTable(gifts),
  drops: Array.from({ length: 8 }, (_, index) => [index + 1, index % 4 === 3 ? 1 : 0, 70 * (index + 1), 0]),
  visible: true,
});

const king = (): KingOfTheHillState => ({
  stream: STREAM,
  seq: 3,
  reign: 1,
  king: { viewer: sampleViewer(2), score: 1250 },
  challengers: [
    { viewer: sampleViewer(0), score: 820 },
    { viewer: sampleViewer(1), score: 300 },
  ],
  recent: [],
  visible: true,
});

const seen = (viewer: number) => ({ viewer: sampleViewer(viewer), visible: true });

const SAMPLES: { [Type in KindOverlayType]: (options: SampleOptions) => OverlayState<Type> } = {
  follower_alert: () => ({
    stream: '',
    seq: 1,
    recent: [{ seq: 1, viewer: sampleViewer(0) }],
    visible: true,
  }),
  top_gifter: () => leaders(SAMPLE_COINS, 1),
  top_liker: () => leaders(SAMPLE_LIKES, 1),
  top_gifters: ({ count }) => leaders(SAMPLE_COINS, count),
  top_likers: ({ count }) => leaders(SAMPLE_LIKES, count),
  top_streak: ({ gifts }) => ({ gift: { ...gifts.small, count: 40 }, ...seen(1) }),
  top_gift: ({ gifts }) => ({ gift: { ...gifts.big, count: 1 }, ...seen(2) }),
  last_gifter: ({ gifts }) => ({ gift: { ...gifts.small, count: 5 }, ...seen(3) }),
  last_follower: () => seen(0),
  last_sharer: () => seen(4),
  last_liker: () => seen(5),
  coin_jar: ({ gifts }) => giftLog(gifts, SAMPLE_JAR_DROPS, (index) => index % 9 === 4),
  gift_rain: ({ gifts }) => giftLog(gifts, 12, (index) => index % 5 === 2),
  balloon_pop: ({ gifts }) => balloon(gifts),
  king_of_the_hill: king,
};

/** What a preview shows between streams. */
export const sampleKindState = <Type extends KindOverlayType>(
  type: Type,
  options: SampleOptions,
): OverlayState<Type> => SAMPLES[type](options);
