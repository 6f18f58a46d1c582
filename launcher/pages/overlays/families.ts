import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import type { GoalOverlayType, StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGoalOverlayType } from '#shared/stream-overlays/types.ts';

export type KindOverlayType = Exclude<StreamOverlayType, GoalOverlayType>;
export type KindOverlay = StreamOverlay<KindOverlayType>;
export type GoalOverlay = StreamOverlay<GoalOverlayType>;

export const isGoalOverlay = (overlay: StreamOverlay): overlay is GoalOverlay =>
  isGoalOverlayType(overlay.type);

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

export const kindFamily = (type: KindOverlayType): KindFamily => FAMILIES[type];

/** Whether there is more to set than its design: what it counts, how long it shows, or how large gifts are. */
export const hasSettingsTab = ({ style, defaultConfig }: KindOverlay): boolean =>
  Object.keys(defaultConfig).length > 0 || 'displaySeconds' in style || 'giftSize' in style;
