export const LIVE_PLATFORMS = ['tiktok', 'youtube', 'twitch', 'kick'] as const;
export type LivePlatform = (typeof LIVE_PLATFORMS)[number];

export type GiftValueUnit = 'diamonds' | 'jewels' | 'bits' | 'kicks';

export type LiveCapabilities = {
  gifts: boolean;
  /** A gift can arrive as a combo of repeated frames. */
  giftStreaks: boolean;
  giftValueUnit: GiftValueUnit;
  perViewerLikes: boolean;
  /** The platform reports the room's running like total. */
  roomLikeTotal: boolean;
  follow: boolean;
  share: boolean;
  subscribers: boolean;
  fanClub: boolean;
  moderators: boolean;
  subscribeEvents: boolean;
  /** The streamer's gift region applies. */
  regionOverride: boolean;
};

const everywhere = { gifts: true, subscribers: true };
const tiktokOnly = {
  giftStreaks: false,
  perViewerLikes: false,
  roomLikeTotal: false,
  fanClub: false,
  moderators: false,
  regionOverride: false,
};

export const LIVE_CAPABILITIES: Record<LivePlatform, LiveCapabilities> = {
  tiktok: {
    ...everywhere,
    giftStreaks: true,
    giftValueUnit: 'diamonds',
    perViewerLikes: true,
    roomLikeTotal: true,
    follow: true,
    share: true,
    fanClub: true,
    moderators: true,
    subscribeEvents: false,
    regionOverride: true,
  },
  youtube: {
    ...everywhere,
    ...tiktokOnly,
    giftValueUnit: 'jewels',
    follow: false,
    share: false,
    subscribeEvents: true,
  },
  twitch: {
    ...everywhere,
    ...tiktokOnly,
    giftValueUnit: 'bits',
    follow: true,
    share: true,
    subscribeEvents: true,
  },
  kick: {
    ...everywhere,
    ...tiktokOnly,
    giftValueUnit: 'kicks',
    follow: true,
    share: true,
    subscribeEvents: true,
  },
};
