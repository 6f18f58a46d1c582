/*
 * Zod building blocks for numbers held to a `Limit` and for fields that may be null or absent.
 */
import { z } from 'zod';
import type { Limit } from './limits.ts';
import { clamp, roundHalfUp } from './limits.ts';

const finite = z.number();

/**
 * Rounds before the range check, so with a minimum of 1 a value of 0.6 passes as 1.
 */
export const intIn = (limit: Limit) =>
  finite.transform(roundHalfUp).pipe(z.number().min(limit.min).max(limit.max));

/**
 * Too low is raised to the minimum; too high still fails.
 */
export const clampLowRejectHigh = (limit: Limit) =>
  finite
    .transform(roundHalfUp)
    .pipe(z.number().max(limit.max))
    .transform((value) => Math.max(limit.min, value));

/**
 * Null and absent both come out as undefined, not as a default.
 */
export const clamped = (limit: Limit, { rounded }: { rounded: boolean }) =>
  finite
    .nullish()
    .transform((value) => {
      if (value === null || value === undefined) return undefined;
      return clamp(rounded ? roundHalfUp(value) : value, limit);
    })
    .optional();

export const nullAsAbsent = <T extends z.ZodType>(inner: T) =>
  z.preprocess((value) => (value === null ? undefined : value), inner.optional());

export const audioUploadRef = z
  .string()
  .nullish()
  .transform((value) => (value === '' ? null : value))
  .optional();

/**
 * Blank text becomes null, while undefined stays undefined, so "cleared" and "not sent" remain
 * distinct.
 */
export const trimmedOrNull = z
  .string()
  .nullish()
  .transform((value) => (typeof value === 'string' ? value.trim() || null : value))
  .optional();
