/*
 * Holds the default values for trigger rules, sounds, jumpscares and webhooks, and passes each
 * partial record to completed() together with the defaults of its kind. Sounds get a check of
 * their coin range first. Reordering works on a chosen part of a list and leaves the other rows
 * where they are.
 */
import type { JumpscareMapping, SoundboardMapping, WebhookMapping } from '#shared/rules/effects.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import { refuse } from './errors.ts';
import { completed } from './merge.ts';

const MAPPING_DEFAULTS: Partial<TriggerMapping> = {
  giftId: null,
  commandId: null,
  commandParams: null,
  keyboardKeys: null,
  keyboardDurationMs: null,
  audioUploadId: null,
  volume: 1,
  priority: 50,
  likesRequired: USUAL_LIKES,
  recurrence: 1,
  delayMs: 0,
  repeatSoundOnCombo: false,
  chatCommand: null,
  cooldownMs: 0,
  userCooldownMs: 0,
  subscribersOnly: false,
  eventPool: null,
};

export const completeMapping = (rule: TriggerMapping): TriggerMapping => completed(rule, MAPPING_DEFAULTS);

/** The named rows trade places among themselves; those that weren't named follow in their old order. */
export function reorder(
  all: readonly TriggerMapping[],
  moved: ReadonlySet<TriggerMapping>,
  ids: readonly string[],
) {
  const named = new Set(ids);
  // Going through the set drops repeated ids, and an id that isn't among the moved rules adds
  // nothing.
  const known = [...named].flatMap((id) => [...moved].filter((rule) => rule.id === id));
  const order = [...known, ...[...moved].filter((rule) => !named.has(rule.id))];
  // For rows a, b, c, d with a, c, d moved and the ids d, a, the order is d, a, c and the result
  // d, b, a, c. Each moved rule has to be in all, or one would be left over and missing from the
  // result.
  return all.map((rule) => (moved.has(rule) ? (order.shift() as TriggerMapping) : rule));
}

const EFFECT_DEFAULTS = { giftId: null, chatCommand: null, volume: 1, cooldownMs: 0 };

export function completeSound(sound: Partial<SoundboardMapping>): SoundboardMapping {
  const { trigger, minCoins, maxCoins } = sound;
  // minCoins 10 fits with maxCoins null or 10, but not with 5.
  const fits = minCoins != null && (maxCoins == null || maxCoins >= minCoins);
  if (trigger === 'gift_value' && !fits) {
    refuse('VALIDATION_ERROR', "gift_value needs minCoins, and maxCoins (if set) can't be below it.");
  }
  // Other triggers lose any coin range that came with them.
  const range = trigger === 'gift_value' ? {} : { minCoins: null, maxCoins: null };
  return completed(
    { ...sound, ...range },
    { ...EFFECT_DEFAULTS, likesRequired: USUAL_LIKES, maxCoins: null },
  );
}

export const completeScare = (scare: Partial<JumpscareMapping>): JumpscareMapping =>
  completed(scare, {
    ...EFFECT_DEFAULTS,
    likesRequired: USUAL_LIKES,
    audioUploadId: null,
    mediaUrl: null,
    displayDurationMs: 3000,
    mediaSize: 100,
  });

/**
 * No value for enabled here, so whoever completes a webhook supplies it.
 */
const WEBHOOK_DEFAULTS: Partial<WebhookMapping> = {
  name: null,
  method: 'POST',
  giftId: null,
  chatCommand: null,
  audioUploadId: null,
  volume: 1,
  repeatSoundOnCombo: false,
  cooldownMs: 0,
  profileId: null,
};

export const completeWebhook = (webhook: Partial<WebhookMapping>): WebhookMapping =>
  completed(webhook, WEBHOOK_DEFAULTS);
