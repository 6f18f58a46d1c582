/**
 * Lists the design ids that each kind of overlay offers. They are literal tuples, so one list can
 * serve both a check at run time and a type: `LikeGoalDesign` and `GiftSpotDesign` grow with their
 * lists.
 */
export const LIKE_GOAL_DESIGNS = ['text', 'line', 'pill', 'card', 'arcade', 'glow'] as const;
export const FOLLOWER_ALERT_DESIGNS = ['text', 'pop', 'banner', 'card', 'glow'] as const;
export const LEADER_DESIGNS = ['text', 'badge', 'card', 'spotlight'] as const;
export const LEADER_LIST_DESIGNS = ['text', 'row', 'list', 'podium'] as const;
export const GIFT_SPOT_DESIGNS = ['text', 'badge', 'card', 'float', 'halo'] as const;
export const LAST_VIEWER_DESIGNS = ['text', 'pill', 'badge', 'card'] as const;
export const COIN_JAR_DESIGNS = ['classic'] as const;
export const GIFT_RAIN_DESIGNS = ['drift'] as const;
export const BALLOON_POP_DESIGNS = ['party'] as const;
export const KING_OF_THE_HILL_DESIGNS = ['royal', 'ribbon'] as const;

export type LikeGoalDesign = (typeof LIKE_GOAL_DESIGNS)[number];
export type GiftSpotDesign = (typeof GIFT_SPOT_DESIGNS)[number];
