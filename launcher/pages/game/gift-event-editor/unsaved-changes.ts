import { commandDefaults, normalizeParams } from '#launcher/features/pickers/commands/command-params.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { MappingPayload } from './draft/mapping-drafts.ts';
import { triggerUses } from './draft/mapping-drafts.ts';
import type { BannerPatch } from './draft/save-gift-event.ts';

export type PayloadKey = keyof MappingPayload;

const CHANGE_LABELS: Record<PayloadKey, TextKey> = {
  trigger: textKey('trigger'),
  giftId: textKey('gift'),
  commandId: textKey('event'),
  keyboardKeys: textKey('keys'),
  keyboardDurationMs: textKey('hold time'),
  commandParams: textKey('event settings'),
  audioUploadId: textKey('sound'),
  volume: textKey('volume'),
  priority: textKey('priority'),
  likesRequired: textKey('likes'),
  recurrence: textKey('timing'),
  delayMs: textKey('timing'),
  repeatSoundOnCombo: textKey('repeat on combo'),
  chatCommand: textKey('command'),
  cooldownMs: textKey('cooldown'),
  userCooldownMs: textKey('viewer cooldown'),
  subscribersOnly: textKey('super fans only'),
  eventPool: textKey('random events'),
  enabled: textKey('on / off'),
};

/** The changes that the streamer made, without those that only follow from another. */
export function listedKeys(
  changed: readonly PayloadKey[],
  payload: MappingPayload,
  command?: GameCommand,
): PayloadKey[] {
  const has = (key: PayloadKey) => changed.includes(key);
  const hasDefaults =
    command && payload.commandParams === normalizeParams(command.id, commandDefaults(command), [command]);
  return changed.filter((key) => {
    if (has('trigger') && !triggerUses(key, payload.trigger)) return false;
    if (key === 'chatCommand') return !has('trigger') || Boolean(payload.chatCommand);
    if (key === 'commandId') return !has('eventPool');
    if (key === 'commandParams') return !has('eventPool') && !(has('commandId') && hasDefaults);
    return true;
  });
}

export function changeLabels(
  keys: readonly PayloadKey[],
  banner: BannerPatch | null,
  platform: LivePlatform,
  t: Translate,
): string[] {
  const labels = keys.map((key) =>
    key === 'subscribersOnly' && platform === 'youtube' ? t('members only') : t(CHANGE_LABELS[key]),
  );
  if (banner?.textOverride !== undefined) labels.push(t('banner name'));
  if (banner?.showOnBanner !== undefined) labels.push(t('shown on banner'));
  return [...new Set(labels)];
}
