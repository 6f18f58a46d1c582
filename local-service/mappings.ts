/*
 * Fills in the fields a trigger mapping came without, and rearranges chosen rows of a list while
 * the rest keep their places.
 */
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import { completed } from './merge.ts';

/**
 * These replace only what is undefined: a null or 0 that was sent stays.
 */
const DEFAULTS: Partial<TriggerMapping> = {
  giftId: null,
  commandId: null,
  commandParams: null,
  keyboardKeys: null,
  keyboardDurationMs: null,
  audioUploadId: null,
  volume: 1,
  priority: 50,
  likesRequired: 15,
  recurrence: 1,
  delayMs: 0,
  repeatSoundOnCombo: false,
  chatCommand: null,
  cooldownMs: 0,
  userCooldownMs: 0,
  subscribersOnly: false,
  eventPool: null,
};

export const completeMapping = (rule: TriggerMapping): TriggerMapping => completed(rule, DEFAULTS);

/** The named rows trade places among themselves; those that weren't named follow in their old order. */
export function reorder(
  all: readonly TriggerMapping[],
  moved: ReadonlySet<TriggerMapping>,
  ids: readonly string[],
) {
  const named = new Set(ids);
  // Walking the ids gives the new order; a repeated id counts once and one without a moved row
  // adds nothing.
  const known = [...named].flatMap((id) => [...moved].filter((rule) => rule.id === id));
  const order = [...known, ...[...moved].filter((rule) => !named.has(rule.id))];
  // Moved rows refill the places that moved rows held. With rows A, B, C, D, moved A, C, D and ids
  // D, A, the order is D, A, C and the result D, B, A, C.
  return all.map((rule) => (moved.has(rule) ? (order.shift() as TriggerMapping) : rule));
}
