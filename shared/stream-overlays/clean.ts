/*
 * Turns values of unknown shape into bounded numbers, texts, addresses and small records. The
 * field readers fall back to a given value, while the record readers return null when a part they
 * can't do without is missing. Numbers all pass through `readNumber`, and addresses through
 * `safeMediaUrl`.
 */
import { isRecord } from '../is-record.ts';
import type { Limit } from '../limits.ts';
import { clampToLimit } from '../limits.ts';
import { isSecureAddress } from '../secure-address.ts';
import { cutUnits, truncateText } from '../text.ts';
import { OVERLAY_GIFT_NAME_MAX_LENGTH, OVERLAY_NAME_MAX_LENGTH } from './limits.ts';

export type OverlaySound = { id: string; url: string; name: string };
export type OverlayViewer = { name: string; avatar: string | null };
export type OverlayGift = { name: string; image: string | null; value: number; count: number };

/**
 * `Number` alone would read an empty text as 0 and `0x10` as 16; neither matches here.
 */
const DECIMAL = /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i;
const MEDIA_ADDRESS = /^https?:\/\/(?!\/)[^\s"'<>\\]+$/i;
const MEDIA_ADDRESS_MAX_LENGTH = 2048;

/** A finite number, also one that was stored as text. */
export function readNumber(value: unknown): number | null {
  // Text that doesn't match stays text and ends as null. `1e999` matches, but becomes Infinity and
  // is null too.
  const number = typeof value === 'string' && DECIMAL.test(value) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

export const clampInt = (value: unknown, fallback: number, min: number, max: number): number =>
  clampToLimit(readNumber(value), { min, max }, fallback);

export const within = (limit: Limit & { default: number }, value: unknown): number =>
  clampInt(value, limit.default, limit.min, limit.max);

/**
 * The upper bound keeps counts within the integers that a number holds exactly.
 */
export const countOr = (value: unknown, fallback = 0): number =>
  clampInt(value, fallback, 0, Number.MAX_SAFE_INTEGER);

export const oneOf = <T extends string>(list: readonly T[], value: unknown, fallback: T): T =>
  list.find((entry) => entry === value) ?? fallback;

const trimmed = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

/**
 * Needs all six digits: `#a1b2c3` gives `#A1B2C3`, but `#abc` gives the fallback.
 */
export const hexOr = (value: unknown, fallback: string): string =>
  /^#[0-9a-f]{6}$/i.test(trimmed(value)) ? trimmed(value).toUpperCase() : fallback;

/**
 * Control characters become spaces, so words on two lines don't run together. The fallback is for
 * values that aren't text; blank text gives an empty string.
 */
export const capText = (value: unknown, max: number, fallback = ''): string =>
  typeof value === 'string' ? truncateText(value.replace(/\p{Cc}/gu, ' '), max).trim() : fallback;

export const capId = (value: unknown): string => cutUnits(trimmed(value), 200);

export function safeMediaUrl(value: unknown): string | null {
  const url = trimmed(value);
  return url.length <= MEDIA_ADDRESS_MAX_LENGTH && MEDIA_ADDRESS.test(url) && isSecureAddress(url)
    ? url
    : null;
}

export function sanitizeOverlaySound(value: unknown): OverlaySound | null {
  if (!isRecord(value)) return null;
  const id = capId(value.id);
  const url = safeMediaUrl(value.url);
  return id && url ? { id, url, name: capText(value.name, 120) || 'Sound' } : null;
}

export function sanitizeOverlayViewer(value: unknown): OverlayViewer | null {
  if (!isRecord(value)) return null;
  const name = capText(value.name, OVERLAY_NAME_MAX_LENGTH);
  return name ? { name, avatar: safeMediaUrl(value.avatar) } : null;
}

/**
 * Only the name is required. An unusable picture becomes null, an unreadable worth 0 and an
 * unreadable count 1.
 */
export function sanitizeGift(value: unknown): OverlayGift | null {
  if (!isRecord(value)) return null;
  const name = capText(value.name, OVERLAY_GIFT_NAME_MAX_LENGTH);
  if (!name) return null;
  return {
    name,
    image: safeMediaUrl(value.image),
    value: countOr(value.value),
    count: clampInt(value.count, 1, 1, 1_000_000),
  };
}
