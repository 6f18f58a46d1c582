export const GOAL_OVERLAY_TYPES = ['like_goal', 'share_goal', 'follower_goal', 'coin_goal'] as const;

/** Stages of a fixed size, on which gifts move; the others are as large as their words, and wear the streamer's font. */
const GIFT_SCENE_TYPES = ['coin_jar', 'gift_rain', 'balloon_pop', 'king_of_the_hill'] as const;

export const STREAM_OVERLAY_TYPES = [
  ...GOAL_OVERLAY_TYPES,
  'follower_alert',
  'top_gifter',
  'top_gifters',
  'top_liker',
  'top_likers',
  'top_gift',
  'top_streak',
  'last_follower',
  'last_gifter',
  'last_sharer',
  'last_liker',
  ...GIFT_SCENE_TYPES,
] as const;

export type StreamOverlayType = (typeof STREAM_OVERLAY_TYPES)[number];
export type GoalOverlayType = (typeof GOAL_OVERLAY_TYPES)[number];

export const isStreamOverlayType = (value: unknown): value is StreamOverlayType =>
  STREAM_OVERLAY_TYPES.some((type) => type === value);

export const isGoalOverlayType = (value: unknown): value is GoalOverlayType =>
  GOAL_OVERLAY_TYPES.some((type) => type === value);

export const isGiftScene = (type: StreamOverlayType): boolean =>
  GIFT_SCENE_TYPES.some((scene) => scene === type);

export const GOAL_METRIC = {
  like_goal: 'likes',
  share_goal: 'shares',
  follower_goal: 'followers',
  coin_goal: 'coins',
} as const satisfies Record<GoalOverlayType, string>;

export type GoalMetric = (typeof GOAL_METRIC)[GoalOverlayType];
