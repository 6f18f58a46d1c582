import { recordOrEmpty } from '../is-record.ts';
import { clampInt, sanitizeBoolean } from './sanitize.ts';

export type LuckyFireOn = 'land' | 'start';

/** The play rules of one kind. */
export type LuckyPlayConfig = {
  maxQueue: number;
  /** What a gift's play does when the queue is full: fire without animation, or go. */
  overflow: 'instant' | 'drop';
  maxInstantBacklog: number;
  /** The pause between two plays. */
  gapMs: number;
  fireOn: LuckyFireOn;
  /** A deep queue shortens the animations. */
  fastMode: boolean;
};

export const LUCKY_PLAY_CONFIG_BOUNDS = {
  maxQueue: { min: 1, max: 500 },
  maxInstantBacklog: { min: 0, max: 200 },
  gapMs: { min: 800, max: 10_000 },
} as const;

export const DEFAULT_LUCKY_PLAY_CONFIG: LuckyPlayConfig = {
  maxQueue: 100,
  overflow: 'instant',
  maxInstantBacklog: 50,
  gapMs: 1500,
  fireOn: 'land',
  fastMode: true,
};

export function sanitizeLuckyPlayConfig(value: unknown): LuckyPlayConfig {
  const given = recordOrEmpty(value);
  const bounded = (field: keyof typeof LUCKY_PLAY_CONFIG_BOUNDS) => {
    const { min, max } = LUCKY_PLAY_CONFIG_BOUNDS[field];
    return clampInt(given[field], DEFAULT_LUCKY_PLAY_CONFIG[field], min, max);
  };
  return {
    maxQueue: bounded('maxQueue'),
    overflow: given.overflow === 'drop' ? 'drop' : 'instant',
    maxInstantBacklog: bounded('maxInstantBacklog'),
    gapMs: bounded('gapMs'),
    fireOn: given.fireOn === 'start' ? 'start' : 'land',
    fastMode: sanitizeBoolean(given.fastMode, DEFAULT_LUCKY_PLAY_CONFIG.fastMode),
  };
}
