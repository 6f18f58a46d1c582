/*
 * Checks loose values by type without converting them: the string '5' gives the fallback, not 5.
 */
import { clamp } from '../limits.ts';

/**
 * The fallback isn't clamped, so it has to lie within the bounds itself.
 */
export const clampNumber = (value: unknown, fallback: number, min: number, max: number): number =>
  typeof value === 'number' && Number.isFinite(value) ? clamp(value, { min, max }) : fallback;

/**
 * Rounds after clamping, so whole bounds still hold.
 */
export const clampInt = (value: unknown, fallback: number, min: number, max: number): number =>
  Math.round(clampNumber(value, fallback, min, max));

export const sanitizeBoolean = (value: unknown, fallback: boolean): boolean =>
  typeof value === 'boolean' ? value : fallback;
