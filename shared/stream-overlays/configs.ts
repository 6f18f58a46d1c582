/*
 * Reads the stored settings of overlays, replacing what is missing or unusable by defaults.
 */
import { recordOrEmpty } from '../is-record.ts';
import { within } from './clean.ts';
import { BALLOON_POP_LIMITS, LEADER_LIMITS } from './limits.ts';

/** With `keepForDay` the earlier streams of the local day count too. */
export type KeepForDayConfig = { keepForDay: boolean };
export type LeaderConfig = KeepForDayConfig & { count: number };
export type BalloonPopConfig = { popRoses: number; likes: boolean };
export type NoConfig = Record<string, never>;

/**
 * Off unless stored as exactly `true`; the text "true" doesn't count.
 */
export const sanitizeKeepForDayConfig = (value: unknown): KeepForDayConfig => ({
  keepForDay: recordOrEmpty(value).keepForDay === true,
});

/**
 * A single-place overlay has a count of 1, whatever was stored.
 */
export const sanitizeLeaderConfig = (value: unknown, isList: boolean): LeaderConfig => ({
  count: isList ? within(LEADER_LIMITS.count, recordOrEmpty(value).count) : 1,
  ...sanitizeKeepForDayConfig(value),
});

export function sanitizeBalloonPopConfig(value: unknown): BalloonPopConfig {
  const { popRoses, likes } = recordOrEmpty(value);
  // The reverse of `keepForDay`: likes count unless stored as exactly `false`.
  return { popRoses: within(BALLOON_POP_LIMITS.popRoses, popRoses), likes: likes !== false };
}

export const sanitizeNoConfig = (): NoConfig => ({});
