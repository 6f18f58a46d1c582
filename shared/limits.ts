export interface Limit {
  min: number;
  max: number;
}

export const clamp = (value: number, { min, max }: Limit): number => Math.min(max, Math.max(min, value));

/** Halves go up, also below zero. */
export const roundHalfUp = (value: number): number => Math.floor(value + 0.5);

/** Turns anything into a whole number within the limit. */
export function clampToLimit(value: unknown, limit: Limit, fallback = limit.min): number {
  return typeof value === 'number' && Number.isFinite(value) ? clamp(roundHalfUp(value), limit) : fallback;
}
