/*
 * Turns unknown values into live states with known shapes and bounds. A value that is no record
 * gives null; otherwise broken parts are mended or left out. Logs are cut to their newest entries
 * and sorted by `seq`, and `numbered` then raises the state's own number to the newest entry if it
 * lags behind.
 */
import { isRecord, listOrEmpty, recordOrEmpty } from '../is-record.ts';
import { capText, clampInt, countOr, safeMediaUrl, sanitizeGift, sanitizeOverlayViewer } from './clean.ts';
import {
  BALLOON_FULL_LEVEL,
  BALLOON_POP_LIMITS,
  COIN_JAR_LIMITS,
  FOLLOWER_ALERT_LIMITS,
  GIFT_RAIN_LIMITS,
  KING_OF_THE_HILL_LIMITS,
  LEADER_LIMITS,
} from './limits.ts';
import type {
  BalloonDrop,
  BalloonPopState,
  FollowerAlertState,
  GiftLogDrop,
  GiftLogState,
  GiftSpotState,
  KingEntry,
  KingOfTheHillState,
  LastViewerState,
  LeaderState,
  Numbered,
  OverlayGiftPicture,
} from './states.ts';
import { LIKES_PUFF } from './states.ts';

const ALERTS_LOOKED_AT = 50;

/**
 * A stored `seq` of 3 beside a newest entry of 5 gives 5, so the state never claims to be older
 * than its log. Only an explicit `false` hides an overlay; a missing flag shows it.
 */
const numbered = (stored: Record<string, unknown>, newest = 0): Numbered => ({
  stream: capText(stored.stream, 64),
  seq: Math.max(newest, countOr(stored.seq)),
  visible: stored.visible !== false,
});

/**
 * `filter` makes a new array, so the sort doesn't reorder the caller's list.
 */
const inOrder = <T extends { seq: number }>(items: T[]): T[] =>
  items.filter(({ seq }) => seq > 0).sort((a, b) => a.seq - b.seq);
const dropsInOrder = <T extends [number, ...number[]]>(drops: T[]): T[] =>
  drops.filter(([seq]) => seq > 0).sort(([a], [b]) => a - b);
/**
 * Cuts before it filters, so broken entries use up places: 3 among the last 50 leave 47.
 */
const lastRecords = (value: unknown, count: number) => listOrEmpty(value).slice(-count).filter(isRecord);
/**
 * An entry that is no list becomes an empty one here. It falls out later, for want of a picture.
 */
const lastLists = (value: unknown, count: number) => listOrEmpty(value).slice(-count).map(listOrEmpty);
const levelOf = (value: unknown): number => clampInt(value, 0, 0, BALLOON_FULL_LEVEL);

export function sanitizeFollowerAlertLiveState(value: unknown): FollowerAlertState | null {
  if (!isRecord(value)) return null;
  const items = lastRecords(value.recent, ALERTS_LOOKED_AT).flatMap((item) => {
    const viewer = sanitizeOverlayViewer(item.viewer);
    return viewer ? { seq: countOr(item.seq), viewer } : [];
  });
  // This cut comes after broken alerts are gone and the rest is sorted, so older alerts among
  // those looked at can fill the places.
  const recent = inOrder(items).slice(-FOLLOWER_ALERT_LIMITS.recent);
  return { ...numbered(value, recent.at(-1)?.seq), recent };
}

export function sanitizeLeaderLiveState(value: unknown): LeaderState | null {
  if (!isRecord(value) || !Array.isArray(value.entries)) return null;
  const { min, max } = LEADER_LIMITS.count;
  const entries = value.entries
    .slice(0, max)
    .filter(isRecord)
    .flatMap((entry) => {
      const viewer = sanitizeOverlayViewer(entry.viewer);
      return viewer ? { viewer, value: countOr(entry.value) } : [];
    });
  // Without a usable number, the valid entries decide, with `min` as the least. A smaller stored
  // number shortens the list: five entries with 3 slots keep the first three, if the limits allow
  // 3.
  const slots = clampInt(value.slots, Math.max(min, entries.length), min, max);
  return { entries: entries.slice(0, slots), slots, visible: value.visible !== false };
}

export function sanitizeGiftSpotLiveState(value: unknown): GiftSpotState | null {
  if (!isRecord(value)) return null;
  const gift = sanitizeGift(value.gift);
  // Without a gift the viewer is dropped too, so no giver stands there alone.
  return { gift, viewer: gift && sanitizeOverlayViewer(value.viewer), visible: value.visible !== false };
}

export const sanitizeLastViewerLiveState = (value: unknown): LastViewerState | null =>
  isRecord(value) ? { viewer: sanitizeOverlayViewer(value.viewer), visible: value.visible !== false } : null;

/** Every entry gives a row, because drops point into the table. */
export const sanitizeGiftTable = (value: unknown, max: number): OverlayGiftPicture[] =>
  listOrEmpty(value)
    .slice(0, max)
    .map(recordOrEmpty)
    .map((row) => ({ image: safeMediaUrl(row.image), value: countOr(row.value, 1) }));

export function sanitizeCoinJarLiveState(value: unknown): GiftLogState | null {
  if (!isRecord(value)) return null;
  const gifts = sanitizeGiftTable(value.gifts, COIN_JAR_LIMITS.gifts);
  // An index past the table is pulled back to the last row: with three gifts, `[5, 999]` becomes
  // `[5, 2]`. Negative ones are left out, and with an empty table the upper bound is -1, so no
  // drop remains.
  const drops = dropsInOrder(
    lastLists(value.drops, COIN_JAR_LIMITS.drops)
      .map(([seq, picture]): GiftLogDrop => [countOr(seq), clampInt(picture, -1, -1, gifts.length - 1)])
      .filter(([, picture]) => picture >= 0),
  );
  return { ...numbered(value, drops.at(-1)?.[0]), gifts, drops };
}

export function sanitizeGiftRainLiveState(value: unknown): GiftLogState | null {
  const log = sanitizeCoinJarLiveState(value);
  if (!log) return null;
  const gifts = log.gifts.slice(0, GIFT_RAIN_LIMITS.gifts);
  // Drops beyond the shortened table are removed, not pulled back. `seq` stays that of the longer
  // log and may exceed the last drop kept.
  const drops = log.drops.filter(([, picture]) => picture < gifts.length).slice(-GIFT_RAIN_LIMITS.drops);
  return { ...log, gifts, drops };
}

export function sanitizeBalloonPopLiveState(value: unknown): BalloonPopState | null {
  if (!isRecord(value)) return null;
  const gifts = sanitizeGiftTable(value.gifts, BALLOON_POP_LIMITS.gifts);
  // Nothing is clamped here, because -1 is a real picture in this log: a broken index that fell
  // back to it would turn into a puff of likes. Drops with 2.5 or '1' are left out instead.
  const isPicture = (index: unknown): index is number =>
    typeof index === 'number' && Number.isInteger(index) && index >= LIKES_PUFF && index < gifts.length;
  const drops = dropsInOrder(
    lastLists(value.drops, BALLOON_POP_LIMITS.drops).flatMap(
      ([seq, picture, level, popped]): BalloonDrop[] =>
        isPicture(picture) ? [[countOr(seq), picture, levelOf(level), popped === 1 ? 1 : 0]] : [],
    ),
  );
  return {
    ...numbered(value, drops.at(-1)?.[0]),
    pops: countOr(value.pops),
    level: levelOf(value.level),
    gifts,
    drops,
  };
}

export function sanitizeKingEntry(value: unknown): KingEntry | null {
  const stored = recordOrEmpty(value);
  const viewer = sanitizeOverlayViewer(stored.viewer);
  return viewer && { viewer, score: countOr(stored.score) };
}

export function sanitizeKingOfTheHillLiveState(value: unknown): KingOfTheHillState | null {
  if (!isRecord(value)) return null;
  // The cut follows the stored order and the sort comes after it, so a high score stored beyond
  // the limit is lost. Equal scores keep their stored order.
  const challengers = listOrEmpty(value.challengers)
    .slice(0, KING_OF_THE_HILL_LIMITS.challengers)
    .flatMap((entry) => sanitizeKingEntry(entry) ?? [])
    .sort((a, b) => b.score - a.score);
  const recent = inOrder(
    lastRecords(value.recent, KING_OF_THE_HILL_LIMITS.recent).map((gift) => ({
      seq: countOr(gift.seq),
      image: safeMediaUrl(gift.image),
      amount: countOr(gift.amount),
    })),
  );
  return {
    ...numbered(value, recent.at(-1)?.seq),
    reign: countOr(value.reign),
    king: sanitizeKingEntry(value.king),
    challengers,
    recent,
  };
}
