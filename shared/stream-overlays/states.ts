/*
 * Describes what each overlay shows at a moment, and some of the states they start from. Overlays
 * that play events keep a log of numbered entries beside `seq`; the others hold just current
 * figures. Drops name pictures by their index in `gifts`, so rows can't be removed or moved
 * without changing the drops.
 */
import type { OverlayGift, OverlayViewer } from './clean.ts';

type Shown = { visible: boolean };
/** Numbers begin anew with each `stream`; `seq` is the newest one. */
export type Numbered = Shown & { stream: string; seq: number };

export type FollowerAlertItem = { seq: number; viewer: OverlayViewer };
export type FollowerAlertState = Numbered & { recent: FollowerAlertItem[] };

export type LeaderEntry = { viewer: OverlayViewer; value: number };
/**
 * `slots` counts the places, which may be more than the entries that fill them.
 */
export type LeaderState = Shown & { entries: LeaderEntry[]; slots: number };
export type GiftSpotState = Shown & { gift: OverlayGift | null; viewer: OverlayViewer | null };
export type LastViewerState = Shown & { viewer: OverlayViewer | null };

export type OverlayGiftPicture = { image: string | null; value: number };
export type GiftLogDrop = [seq: number, picture: number];
export type GiftLogState = Numbered & { gifts: OverlayGiftPicture[]; drops: GiftLogDrop[] };

/** The picture of a drop that is a puff of likes. */
export const LIKES_PUFF = -1;
/**
 * `picture` is a row of `gifts` or `LIKES_PUFF`, so check for -1 before indexing.
 */
export type BalloonDrop = [seq: number, picture: number, levelAfter: number, popped: 0 | 1];
export type BalloonPopState = Numbered & {
  pops: number;
  level: number;
  gifts: OverlayGiftPicture[];
  drops: BalloonDrop[];
};

export type KingEntry = { viewer: OverlayViewer; score: number };
export type KingRecentGift = { seq: number; image: string | null; amount: number };
export type KingOfTheHillState = Numbered & {
  /** Reigns begun in this stream. */
  reign: number;
  king: KingEntry | null;
  challengers: KingEntry[];
  recent: KingRecentGift[];
};

/**
 * 0 lies below every number that the sanitizers keep in a log.
 */
const NO_STREAM: Numbered = { stream: '', seq: 0, visible: true };

export const INITIAL_FOLLOWER_ALERT_STATE: FollowerAlertState = { ...NO_STREAM, recent: [] };
/**
 * The gift rain shares this very object, and copies by spread still share its arrays: replace the
 * lists, never push into them.
 */
export const INITIAL_COIN_JAR_STATE: GiftLogState = { ...NO_STREAM, gifts: [], drops: [] };
export const INITIAL_GIFT_RAIN_STATE = INITIAL_COIN_JAR_STATE;
export const INITIAL_BALLOON_POP_STATE: BalloonPopState = {
  ...NO_STREAM,
  pops: 0,
  level: 0,
  gifts: [],
  drops: [],
};
export const INITIAL_KING_OF_THE_HILL_STATE: KingOfTheHillState = {
  ...NO_STREAM,
  reign: 0,
  king: null,
  challengers: [],
  recent: [],
};
