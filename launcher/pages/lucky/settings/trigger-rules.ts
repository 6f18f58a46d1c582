import type { TriggerPickerValue } from '#launcher/features/pickers/triggers/trigger-value.ts';
import { clampToLimit } from '#shared/limits.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LUCKY_TRIGGER_BOUNDS as BOUNDS, LUCKY_TRIGGER_TYPE_DEFAULTS } from '#shared/lucky/bounds.ts';
import type { LuckyTrigger, LuckyTriggerInput } from '#shared/lucky/live-config.ts';
import { chatCommandKey } from '#shared/rules/chat-command.ts';

type Binding = Pick<LuckyTrigger, 'trigger' | 'giftId' | 'chatCommand'>;

/** A trigger of another type may still be stored with a gift. */
export const giftIdOf = ({ trigger, giftId }: Binding): string | null => (trigger === 'gift' ? giftId : null);

/** Across the two kinds: both name the very same event. */
export const sameBinding = (a: Binding, b: Binding): boolean =>
  a.trigger === b.trigger &&
  giftIdOf(a) === giftIdOf(b) &&
  (a.trigger !== 'chat_command' || chatCommandKey(a.chatCommand) === chatCommandKey(b.chatCommand));

/** Within one kind: one event can match both. */
export const sameEvent = (a: Binding, b: Binding): boolean =>
  sameBinding(a, b) || (a.trigger === 'gift' && b.trigger === 'gift' && (!a.giftId || !b.giftId));

/** What the dialog edits: the list has the switch and the order. */
type Edited = Omit<LuckyTrigger, 'id' | 'kind' | 'enabled' | 'sortOrder'>;
export type TriggerDraft = Omit<Edited, 'platform' | 'chatCommand'> & TriggerPickerValue;

const NEW_TRIGGER: TriggerDraft = {
  trigger: 'gift',
  giftId: null,
  unitsPerPlay: BOUNDS.unitsPerPlay.default,
  minUnitValue: BOUNDS.minUnitValue.default,
  likesRequired: BOUNDS.likesRequired.default,
  chatCommand: '',
  subscribersOnly: false,
  ...LUCKY_TRIGGER_TYPE_DEFAULTS.gift,
};

export const draftOf = (trigger: LuckyTrigger | undefined): TriggerDraft =>
  trigger ? { ...trigger, giftId: giftIdOf(trigger), chatCommand: trigger.chatCommand ?? '' } : NEW_TRIGGER;

/** Another type starts with its own cooldowns. */
export const withPicked = (draft: TriggerDraft, picked: TriggerPickerValue): TriggerDraft => ({
  ...draft,
  ...picked,
  ...(picked.trigger !== draft.trigger && LUCKY_TRIGGER_TYPE_DEFAULTS[picked.trigger]),
});

/** What is sent. An unchanged gift is left out, since it may be one that the catalogue no longer has. */
export function triggerInput(
  draft: TriggerDraft,
  platform: LivePlatform,
  edited?: LuckyTrigger,
): Required<Omit<Edited, 'giftId'>> & LuckyTriggerInput {
  const { trigger, unitsPerPlay, minUnitValue, cooldownMs, userCooldownMs } = draft;
  const isChat = trigger === 'chat_command';
  const giftId = giftIdOf(draft);
  const keepsGift = edited?.trigger === trigger && edited.giftId === giftId;
  return {
    platform,
    trigger,
    ...(!keepsGift && { giftId }),
    unitsPerPlay,
    minUnitValue,
    likesRequired: clampToLimit(draft.likesRequired, BOUNDS.likesRequired),
    chatCommand: isChat ? draft.chatCommand.trim() : null,
    subscribersOnly: isChat && draft.subscribersOnly,
    cooldownMs,
    userCooldownMs,
  };
}
