/*
 * Pure helpers that read soundboard and jumpscare rules: the platform they belong to, the gift or
 * price range they name, and the colour they glow in. Most of them take a Cause, so stored rules
 * and unsaved drafts go through the same code. The caller passes in the gifts, and no state is
 * kept here.
 */
import type { CoinRange } from '#launcher/features/rules/coin-range.ts';
import { inCoinRange } from '#launcher/features/rules/coin-range.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LiveCapabilities, LivePlatform } from '#shared/live/platforms.ts';
import type { JumpscareMapping, SoundboardMapping } from '#shared/rules/effects.ts';
import { JUMPSCARE_TRIGGERS, platformOf } from '#shared/rules/effects.ts';
import { isTriggerSupported } from '#shared/rules/trigger-mapping.ts';

export type Rule = SoundboardMapping | JumpscareMapping;
export type Trigger = JumpscareMapping['trigger'];
export type GiftMap = ReadonlyMap<string, Gift>;

/** What sets off a stored rule or a draft. */
export type Cause = Pick<Rule, 'trigger' | 'giftId' | 'likesRequired' | 'chatCommand' | 'platform'> &
  Partial<Pick<SoundboardMapping, 'minCoins' | 'maxCoins'>>;

/**
 * The tiers meet without overlapping: 99 ends one and 100 starts the next, and a null max leaves
 * the last one open. The gift size dialog uses these very objects as map keys, so a copied tier
 * would not find its choice.
 */
export const COIN_TIERS: readonly CoinRange[] = [
  { min: 1, max: 99 },
  { min: 100, max: 499 },
  { min: 500, max: 999 },
  { min: 1000, max: 4999 },
  { min: 5000, max: null },
];

export const supportedTriggers = (caps: LiveCapabilities): Trigger[] =>
  JUMPSCARE_TRIGGERS.filter((trigger) => isTriggerSupported(trigger, caps));

/** The live engine matches price ranges only against coins and Jewels. */
export const playsByValue = ({ giftValueUnit }: LiveCapabilities): boolean =>
  giftValueUnit === 'diamonds' || giftValueUnit === 'jewels';

export const forPlatform = <R extends Rule>(rules: readonly R[], platform: LivePlatform): R[] =>
  rules.filter((rule) => platformOf(rule) === platform);

/**
 * Missing bounds widen the range: no minimum means 1 and no maximum means no upper limit, so
 * minCoins 500 alone gives 500 and up.
 */
export const rangeOf = ({ minCoins, maxCoins }: Cause): CoinRange => ({
  min: minCoins ?? 1,
  max: maxCoins ?? null,
});

/**
 * Undefined has three causes: another trigger, a rule for any gift, or a gift id that the map does
 * not hold.
 */
export const giftOf = ({ trigger, giftId }: Cause, gifts: GiftMap): Gift | undefined =>
  trigger === 'gift' && giftId ? gifts.get(giftId) : undefined;

/** The rule's gift has left the catalogue, so nobody can send it. */
export const isGiftGone = ({ trigger, giftId }: Cause, gifts: GiftMap): boolean =>
  trigger === 'gift' && giftId !== null && !gifts.has(giftId);

/** On sale, cheapest first. */
export const giftsInRange = (gifts: readonly Gift[], range: CoinRange): Gift[] =>
  gifts
    .filter(({ isActive, coinValue }) => isActive && inCoinRange(coinValue, range))
    .sort((a, b) => a.coinValue - b.coinValue);

export const GIFT_GLOWS = [
  '255 72 96',
  '255 140 120',
  '150 110 255',
  '255 170 80',
  '255 120 190',
  '80 200 150',
  '92 150 255',
] as const;
export const TRIGGER_GLOWS = {
  follower: '92 150 255',
  like: '255 92 128',
  share: '80 200 150',
  chat_command: '176 128 255',
};

/** Red, green and blue; one gift always glows the same. */
export function glowFor({ trigger, giftId }: Cause): string {
  if (trigger !== 'gift' && trigger !== 'gift_value') return TRIGGER_GLOWS[trigger];
  // The unsigned shift keeps the sum within 32 bits and never negative, so the remainder is a
  // valid index. For id "12" the sum goes 49, then 49 * 31 + 50 = 1569, and 1569 % 7 = 1 picks the
  // second glow. Changing the number or order of glows recolours gifts.
  const hash = [...(giftId ?? 'any')].reduce((sum, char) => (sum * 31 + char.charCodeAt(0)) >>> 0, 0);
  return GIFT_GLOWS[hash % GIFT_GLOWS.length] ?? GIFT_GLOWS[0];
}
