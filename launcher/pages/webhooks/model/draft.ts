/*
 * Converts webhooks between their stored form and the editor's draft, and checks a draft before it
 * is saved. A stored mapping enters through draftOf, which turns null texts into empty ones, and
 * leaves through savePayload, which tidies them and turns an empty name back into null. The check
 * and the payload both read the command through commandOf, so one that passes the check can't be
 * empty when saved.
 */
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { DEFAULT_WEBHOOK_PROFILE_ID, profileOf, WEBHOOK_MAPPING_LIMITS } from '#shared/rules/effects.ts';
import { cutUnits } from '#shared/text.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** The editor's working copy: texts are empty rather than null. */
export type WebhookDraft = Omit<WebhookMapping, 'id' | 'platform' | 'profileId' | 'name' | 'chatCommand'> & {
  profileId: string;
  name: string;
  chatCommand: string;
};

export interface DraftProblem {
  field: 'url' | 'chatCommand';
  message: TextKey;
}

export const NEW_DRAFT: WebhookDraft = {
  profileId: DEFAULT_WEBHOOK_PROFILE_ID,
  name: '',
  enabled: true,
  trigger: 'gift',
  giftId: null,
  chatCommand: '',
  url: '',
  method: 'POST',
  cooldownMs: 500,
  audioUploadId: null,
  volume: 1,
  repeatSoundOnCombo: false,
};

export const draftOf = (mapping: WebhookMapping): WebhookDraft => ({
  profileId: profileOf(mapping),
  name: mapping.name ?? '',
  enabled: mapping.enabled,
  trigger: mapping.trigger,
  giftId: mapping.giftId,
  chatCommand: mapping.chatCommand ?? '',
  url: mapping.url,
  method: mapping.method,
  cooldownMs: mapping.cooldownMs,
  audioUploadId: mapping.audioUploadId,
  volume: mapping.volume,
  repeatSoundOnCombo: mapping.repeatSoundOnCombo,
});

/**
 * Walks the fields of the first draft and compares them strictly, so a field holding an object
 * would have to be the same reference to count as equal.
 */
export const sameDraft = (a: WebhookDraft, b: WebhookDraft): boolean =>
  Object.entries(a).every(([field, value]) => value === Reflect.get(b, field));

export const commandOf = (typed: string): string => typed.trim().toLowerCase();

export function checkAddress(typed: string): DraftProblem | null {
  if (!typed.trim()) return { field: 'url', message: textKey('Enter a URL.') };
  // URL.parse returns null where the constructor would throw. "localhost:7474/hook" does parse,
  // with "localhost:" as its scheme, so it is turned down by the protocol test below and not here.
  const url = URL.parse(typed.trim());
  if (!url) return { field: 'url', message: textKey('URL is not valid.') };
  if (url.protocol === 'http:' || url.protocol === 'https:') return null;
  return { field: 'url', message: textKey('URL must start with http:// or https://') };
}

export function checkDraft({ url, trigger, chatCommand }: WebhookDraft): DraftProblem | null {
  const problem = checkAddress(url);
  // The address comes first, so its problem hides one with the command. When the command needs no
  // check or isn't empty, the returned problem is null, meaning that the draft can be saved.
  if (problem || trigger !== 'chat_command' || commandOf(chatCommand)) return problem;
  return { field: 'chatCommand', message: textKey('Enter the chat command to match.') };
}

/** What other triggers left in the draft isn't saved. A new webhook is always created switched on. */
export const savePayload = ({ enabled: _, ...draft }: WebhookDraft) => ({
  ...draft,
  name: cutUnits(draft.name.trim(), WEBHOOK_MAPPING_LIMITS.nameLength) || null,
  giftId: draft.trigger === 'gift' ? draft.giftId : null,
  chatCommand: draft.trigger === 'chat_command' ? commandOf(draft.chatCommand) : null,
  url: draft.url.trim(),
});
