import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { TriggerPickerValue } from '#launcher/features/pickers/triggers/trigger-value.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { freshId } from '#shared/mute-wheel/values.ts';

/** While it is edited, a trigger keeps the fields of every type, so that going back to a type loses nothing. */
export type TriggerForm = Omit<MuteWheelTrigger, 'chatCommand'> & TriggerPickerValue;

export const keptTrigger = createKeptDraft<{ original: MuteWheelTrigger; form: TriggerForm }>(() => ({
  kind: 'mute-wheel',
}));

export const newTrigger = (platform: LivePlatform): MuteWheelTrigger => ({
  id: freshId('t'),
  action: 'mute',
  platform,
  trigger: 'gift',
  giftId: null,
  minUnitValue: 0,
  unitsPerSpin: 1,
  likesRequired: LIMITS.likesRequired.default,
  chatCommand: null,
  cooldownMs: 0,
  subscribersOnly: false,
  enabled: true,
});

export const formOf = (trigger: MuteWheelTrigger): TriggerForm => ({
  ...trigger,
  chatCommand: trigger.chatCommand ?? '',
  userCooldownMs: 0,
});

/** A number whose field isn't shown goes back to its default, or it would act unseen. */
export function triggerOf({ userCooldownMs: _, ...form }: TriggerForm): MuteWheelTrigger {
  const isGift = form.trigger === 'gift';
  const giftId = isGift ? form.giftId : null;
  return {
    ...form,
    giftId,
    minUnitValue: isGift && !giftId ? form.minUnitValue : 0,
    unitsPerSpin: giftId ? form.unitsPerSpin : 1,
    chatCommand: form.trigger === 'chat_command' ? form.chatCommand.trim() : null,
  };
}
