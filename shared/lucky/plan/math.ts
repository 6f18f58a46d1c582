import { clamp } from '../../limits.ts';

export const clamp01 = (value: number): number => clamp(value, { min: 0, max: 1 });

/** The remainder with the sign of the divisor. */
export const mod = (value: number, divisor: number): number => ((value % divisor) + divisor) % divisor;

/** The share of its time after which an ease-out-cubic motion has covered `share` of its way. */
export const easeOutCubicInverse = (share: number): number => 1 - Math.cbrt(1 - clamp01(share));

export const toThousandths = (value: number): number => Math.round(value * 1000) / 1000;

export const toRadians = (degrees: number): number => (degrees * Math.PI) / 180;

export const sequence = <T>(length: number, make: (index: number) => T): T[] =>
  Array.from({ length }, (_, index) => make(index));

/** Absorbs rounding where two computed values should be equal. */
export const TOLERANCE = 1e-6;
