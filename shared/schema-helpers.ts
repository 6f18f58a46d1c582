import { z } from 'zod';

export interface Limit {
  min: number;
  max: number;
}

const finite = z.number();
const between = ({ min, max }: Limit, value: number) => Math.min(max, Math.max(min, value));
// Halves go up, also below zero.
const round = (value: number) => Math.floor(value + 0.5);

/** Turns anything into a whole number within the limit. */
export function clampToLimit(value: unknown, limit: Limit, fallback = limit.min): number {
  return typeof value === 'number' && Number.isFinite(value) ? between(limit, round(value)) : fallback;
}

export const intIn = (limit: Limit) => finite.transform(round).pipe(z.number().min(limit.min).max(limit.max));

export const clampLowRejectHigh = (limit: Limit) =>
  finite
    .transform(round)
    .pipe(z.number().max(limit.max))
    .transform((value) => Math.max(limit.min, value));

export const clamped = (limit: Limit, { rounded }: { rounded: boolean }) =>
  finite
    .nullish()
    .transform((value) => {
      if (value === null || value === undefined) return undefined;
      return between(limit, rounded ? round(value) : value);
    })
    .optional();

export const nullAsAbsent = <T extends z.ZodType>(inner: T) =>
  z.preprocess((value) => (value === null ? undefined : value), inner.optional());

export const audioUploadRef = z
  .string()
  .nullish()
  .transform((value) => (value === '' ? null : value))
  .optional();

export const trimmedOrNull = z
  .string()
  .nullish()
  .transform((value) => (typeof value === 'string' ? value.trim() || null : value))
  .optional();
