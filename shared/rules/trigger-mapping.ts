import type { z } from 'zod';
import { DAY_MS, MINUTE_MS } from '../clock.ts';
import type { LiveCapabilities } from '../live/platforms.ts';
import type { triggerMappingSchema } from './trigger-mapping-schema.ts';

export const TRIGGER_TYPES = ['follower', 'gift', 'share', 'like', 'chat_command', 'subscribe'] as const;
export type TriggerType = (typeof TRIGGER_TYPES)[number];

/** What TikTok sends for one burst of taps. */
export const USUAL_LIKES = 15;

export const TRIGGER_MAPPING_LIMITS = {
  likesRequired: { min: 1, max: 10_000 },
  recurrence: { min: 1, max: 10_000 },
  delayMs: { min: 0, max: 10 * MINUTE_MS },
  cooldownMs: { min: 0, max: DAY_MS },
  userCooldownMs: { min: 0, max: DAY_MS },
  keyboardDurationMs: { min: 0, max: MINUTE_MS },
} as const;

export type TriggerMapping = z.output<typeof triggerMappingSchema>;
/** What is sent to be stored: there the keys may still be a list. */
export type TriggerMappingInput = Omit<TriggerMapping, 'keyboardKeys'> & {
  keyboardKeys?: string | readonly string[] | null;
};

export function isTriggerSupported(trigger: TriggerType, capabilities: LiveCapabilities): boolean {
  if (trigger === 'like') return capabilities.perViewerLikes;
  if (trigger === 'follower') return capabilities.follow;
  if (trigger === 'share') return capabilities.share;
  if (trigger === 'subscribe') return capabilities.subscribeEvents;
  return true;
}
