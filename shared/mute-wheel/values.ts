/*
 * Small readers that turn an unknown value into a number, text, colour or record within bounds.
 * They answer bad input with a fallback, null or a shorter list, so callers can build a whole
 * object without checking first.
 */
import { isRecord, listOrEmpty } from '../is-record.ts';
import type { Limit } from '../limits.ts';
import { clamp } from '../limits.ts';
import { cutUnits } from '../text.ts';

type Range = Limit & { default?: number };

/**
 * Numbers written as text count, so '9999' is 9999; null, booleans and lists take the fallback.
 */
export function finiteOr(value: unknown, fallback: number): number {
  const number = typeof value === 'string' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback;
}

export const numberIn = (value: unknown, range: Range): number =>
  clamp(finiteOr(value, range.default ?? range.min), range);

export const intIn = (value: unknown, range: Range): number => Math.round(numberIn(value, range));

/** To the nearest tenth with 10, to the nearest hundredth with 100. */
export const fractionIn = (value: unknown, range: Range, parts: number): number =>
  Math.round(numberIn(value, range) * parts) / parts;

/**
 * Runs of white space shrink to one space before the cut, so they don't use up the length.
 */
export const text = (value: unknown, max: number, fallback = ''): string =>
  typeof value === 'string' ? cutUnits(value.replace(/\s+/g, ' ').trim(), max) : fallback;

/** Null for a blank text, too. */
export const trimmedOrNull = (value: unknown, max: number): string | null =>
  (typeof value === 'string' && cutUnits(value.trim(), max)) || null;

export function normalizeMuteWheelHex(value: unknown): string | null {
  const hex = typeof value === 'string' ? value.trim().toLowerCase() : '';
  // Doubles each digit, so '#abc' becomes '#aabbcc'; `\w` doesn't match the '#'.
  if (/^#[0-9a-f]{3}$/.test(hex)) return hex.replace(/\w/g, '$&$&');
  return /^#[0-9a-f]{6}$/.test(hex) ? hex : null;
}

/**
 * Cuts before it filters, so fewer than `count` may come back even from a longer list.
 */
export const firstRecords = (value: unknown, count: number) =>
  listOrEmpty(value).slice(0, count).filter(isRecord);

let idCount = 0;

export function freshId(prefix: string): string {
  // The counter tells apart ids made within the same millisecond.
  idCount = (idCount + 1) % 1_000_000;
  return `${prefix}${Date.now().toString(36)}${idCount.toString(36)}`;
}
