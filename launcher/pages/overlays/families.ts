import type { GoalOverlayType, StreamOverlayType } from '#shared/stream-overlays/types.ts';

export type KindOverlayType = Exclude<StreamOverlayType, GoalOverlayType>;

/** The types of a family share their fields, designs and samples. */
const FAMILIES = {
  follower_alert: 'alert',
  top_gifter: 'leader',
  top_liker: 'leader',
  top_gifters: 'leaderList',
  top_likers: 'leaderList',
  top_gift: 'giftSpot',
  top_streak: 'giftSpot',
  last_gifter: 'giftSpot',
  last_follower: 'lastViewer',
  last_sharer: 'lastViewer',
  last_liker: 'lastViewer',
  coin_jar: 'coinJar',
  gift_rain: 'giftRain',
  balloon_pop: 'balloon',
  king_of_the_hill: 'king',
} as const satisfies Record<KindOverlayType, string>;

export type KindFamily = (typeof FAMILIES)[KindOverlayType];

const KEPT_FOR_DAY: StreamOverlayType[] = [
  'top_gift',
  'top_gifter',
  'top_gifters',
  'top_liker',
  'top_likers',
];
const WITH_OWN_SETTINGS: StreamOverlayType[] = ['follower_alert', 'coin_jar', 'gift_rain', 'balloon_pop'];
const TITLED: KindFamily[] = ['leader', 'leaderList', 'giftSpot', 'lastViewer', 'king'];
const SCENES: KindFamily[] = ['coinJar', 'giftRain', 'balloon', 'king'];

export const kindFamily = (type: KindOverlayType): KindFamily => FAMILIES[type];

export const hasKeepForDay = (type: StreamOverlayType): boolean => KEPT_FOR_DAY.includes(type);

export const hasSettingsTab = (type: StreamOverlayType): boolean =>
  WITH_OWN_SETTINGS.includes(type) || hasKeepForDay(type);

/** Font, size and colours, which the gift scenes ignore. */
export const hasLookFields = (family: KindFamily): boolean => !SCENES.includes(family);

export const hasTitleField = (family: KindFamily): boolean => TITLED.includes(family);
