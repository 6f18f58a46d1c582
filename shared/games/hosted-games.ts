/** The window of a web game that the application hosts. */
export type InternalGameState = {
  gameId: string;
  open: boolean;
  /** Its page has loaded, and gets the stream's events. */
  ready: boolean;
  /** Another program has the port to which the events go; null: nothing is known of any. */
  takenPort: number | null;
};

/** What a hosted game's page is told of the stream: a gift, or a new follower. */
export type WebhookLiveEvent =
  | {
      type: 'gift';
      username: string;
      giftName: string;
      count: number;
      amount?: number;
      /** Seconds. */
      time?: number;
      clearWins?: boolean;
      userPicture?: string;
    }
  | { type: 'follow'; username: string; userPicture?: string };

/** What waits for a page that isn't there yet; older events make room. */
export const MAX_PENDING_EVENTS = 200;

/** The channels of hosted games' windows. */
export const HOSTED_CHANNELS = { liveEvent: 'live-event', fullScreen: 'host-fullscreen' } as const;
