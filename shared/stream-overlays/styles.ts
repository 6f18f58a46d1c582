/*
 * Turns a stored value of any shape into a complete style for its overlay type. Each sanitizer
 * takes the shared look and a design from `baseStyle` and adds fields of its own. The style types
 * are read off the sanitizers' results, so a new field is added in the sanitizer alone. An empty
 * object must give a full style, because the registry makes its defaults that way.
 */
import { recordOrEmpty } from '../is-record.ts';
import { capText, oneOf, sanitizeOverlaySound, within } from './clean.ts';
import type { GiftSpotDesign } from './designs.ts';
import {
  BALLOON_POP_DESIGNS,
  COIN_JAR_DESIGNS,
  FOLLOWER_ALERT_DESIGNS,
  GIFT_RAIN_DESIGNS,
  GIFT_SPOT_DESIGNS,
  KING_OF_THE_HILL_DESIGNS,
  LAST_VIEWER_DESIGNS,
  LEADER_DESIGNS,
  LEADER_LIST_DESIGNS,
} from './designs.ts';
import {
  BALLOON_POP_LIMITS,
  COIN_JAR_LIMITS,
  FOLLOWER_ALERT_LIMITS,
  GIFT_RAIN_LIMITS,
  OVERLAY_TITLE_MAX_LENGTH,
} from './limits.ts';
import { sanitizeOverlayLook } from './look.ts';

export const DEFAULT_FOLLOWER_ALERT_TEMPLATE = '{name} just followed!';
export const DEFAULT_KING_OF_THE_HILL_TITLE = 'King of the hill';

/**
 * The keys count as well: the registry takes from them which types its titled builders accept.
 */
export const STREAM_OVERLAY_DEFAULT_TITLES = {
  top_gifter: 'Top gifter',
  top_gifters: 'Top gifters',
  top_liker: 'Top liker',
  top_likers: 'Top likers',
  top_gift: 'Top gift',
  top_streak: 'Top streak',
  last_gifter: 'Last gift',
  last_follower: 'Last follower',
  last_sharer: 'Last share',
  last_liker: 'Last like',
};

/**
 * `NoInfer` lets only the list decide what `D` is. A misspelt fallback then fails to compile
 * instead of joining the allowed designs.
 */
function baseStyle<D extends string>(value: unknown, designs: readonly D[], fallback: NoInfer<D>) {
  const stored = recordOrEmpty(value);
  return { ...sanitizeOverlayLook(stored), design: oneOf(designs, stored.design, fallback) };
}

/** An emptied title stays empty. */
const titleOf = (value: unknown, fallback: string): string =>
  capText(recordOrEmpty(value).title, OVERLAY_TITLE_MAX_LENGTH, fallback);

/**
 * Unlike a title, a template can't stay empty: `||` puts the default in place of ''. `sound` is a
 * choice that has its own sanitizer here, not the on/off flag of the coin jar and balloon pop.
 */
export function sanitizeFollowerAlertStyle(value: unknown) {
  const { template, displaySeconds, sound, volume } = recordOrEmpty(value);
  return {
    ...baseStyle(value, FOLLOWER_ALERT_DESIGNS, 'banner'),
    template: capText(template, FOLLOWER_ALERT_LIMITS.templateMaxLength) || DEFAULT_FOLLOWER_ALERT_TEMPLATE,
    displaySeconds: within(FOLLOWER_ALERT_LIMITS.displaySeconds, displaySeconds),
    sound: sanitizeOverlaySound(sound),
    volume: within(FOLLOWER_ALERT_LIMITS.volume, volume),
  };
}

/**
 * Values show unless `showValues` is exactly `false`, so a style stored without the field shows
 * them.
 */
export const sanitizeLeaderStyle = (value: unknown, title: string) => ({
  ...baseStyle(value, LEADER_DESIGNS, 'card'),
  title: titleOf(value, title),
  showValues: recordOrEmpty(value).showValues !== false,
});

/**
 * The second spread must come last. The first one has already settled the design by the rules for
 * a single leader, and a style without a design would end up as 'card' instead of 'list' if the
 * two were swapped.
 */
export const sanitizeLeaderListStyle = (value: unknown, title: string) => ({
  ...sanitizeLeaderStyle(value, title),
  ...baseStyle(value, LEADER_LIST_DESIGNS, 'list'),
});

export const sanitizeGiftSpotStyle = (value: unknown, title: string) => ({
  ...baseStyle(value, GIFT_SPOT_DESIGNS, 'card'),
  title: titleOf(value, title),
});

export const sanitizeLastViewerStyle = (value: unknown, title: string) => ({
  ...baseStyle(value, LAST_VIEWER_DESIGNS, 'pill'),
  title: titleOf(value, title),
});

/**
 * `sound` is on unless it is exactly `false`; even null or 0 leaves it on.
 */
export function sanitizeCoinJarStyle(value: unknown) {
  const { sound, volume, giftSize, bigGiftSize } = recordOrEmpty(value);
  return {
    ...baseStyle(value, COIN_JAR_DESIGNS, 'classic'),
    sound: sound !== false,
    volume: within(COIN_JAR_LIMITS.volume, volume),
    giftSize: within(COIN_JAR_LIMITS.giftSize, giftSize),
    bigGiftSize: within(COIN_JAR_LIMITS.bigGiftSize, bigGiftSize),
  };
}

export function sanitizeGiftRainStyle(value: unknown) {
  const { giftSize, bigGiftSize, speed } = recordOrEmpty(value);
  return {
    ...baseStyle(value, GIFT_RAIN_DESIGNS, 'drift'),
    giftSize: within(GIFT_RAIN_LIMITS.giftSize, giftSize),
    bigGiftSize: within(GIFT_RAIN_LIMITS.bigGiftSize, bigGiftSize),
    speed: within(GIFT_RAIN_LIMITS.speed, speed),
  };
}

export function sanitizeBalloonPopStyle(value: unknown) {
  const { sound, volume, giftSize } = recordOrEmpty(value);
  return {
    ...baseStyle(value, BALLOON_POP_DESIGNS, 'party'),
    sound: sound !== false,
    volume: within(BALLOON_POP_LIMITS.volume, volume),
    giftSize: within(BALLOON_POP_LIMITS.giftSize, giftSize),
  };
}

/**
 * The default title isn't in `STREAM_OVERLAY_DEFAULT_TITLES`, so this sanitizer binds it itself
 * and needs no second argument, unlike the other titled ones.
 */
export const sanitizeKingOfTheHillStyle = (value: unknown) => ({
  ...baseStyle(value, KING_OF_THE_HILL_DESIGNS, 'royal'),
  title: titleOf(value, DEFAULT_KING_OF_THE_HILL_TITLE),
  showChallenger: recordOrEmpty(value).showChallenger !== false,
});

export type FollowerAlertStyle = ReturnType<typeof sanitizeFollowerAlertStyle>;
export type LeaderStyle = ReturnType<typeof sanitizeLeaderStyle>;
export type LeaderListStyle = ReturnType<typeof sanitizeLeaderListStyle>;
export type GiftSpotStyle = ReturnType<typeof sanitizeGiftSpotStyle>;
export type LastViewerStyle = ReturnType<typeof sanitizeLastViewerStyle>;
export type CoinJarStyle = ReturnType<typeof sanitizeCoinJarStyle>;
export type GiftRainStyle = ReturnType<typeof sanitizeGiftRainStyle>;
export type BalloonPopStyle = ReturnType<typeof sanitizeBalloonPopStyle>;
export type KingOfTheHillStyle = ReturnType<typeof sanitizeKingOfTheHillStyle>;

/**
 * Passing the design through the sanitizer fills in the rest of the style, so 'halo' comes with
 * the default font, size and colours. The result is only a starting point: `sanitizeGiftSpotStyle`
 * still falls back to 'card'.
 */
export const defaultGiftSpotStyle = (title: string, design: GiftSpotDesign = 'card'): GiftSpotStyle =>
  sanitizeGiftSpotStyle({ design }, title);
