import type { Translate } from '#launcher/kit/text.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import { parseActivity, parseScare } from '#shared/live/activity-labels.ts';
import { textKey } from '#shared/text-key.ts';

interface Lookups {
  t: Translate;
  tGift: (name: string) => string;
}

const SENTENCES = new Map([
  ['follower', textKey('{name} followed')],
  ['subscribe', textKey('{name} subscribed')],
  ['like', textKey('{name} liked ×{count}')],
  ['share', textKey('{name} shared the stream')],
]);

/** What a viewer did, with `name` in the viewer's place. */
export function actionText(trigger: string, action: ParsedActivity, name: string, lookups: Lookups): string {
  const { t, tGift } = lookups;
  const sentence = SENTENCES.get(trigger);
  if (sentence) return t(sentence, { name, count: action.likes ?? 1 });
  const gift = tGift(action.gift ?? '');
  return t('{name} sent {gift}', { name, gift: action.isStreak ? `${gift} ×${action.units}` : gift });
}

const TYPED = /^(?<name>.+?) typed (?<text>.+)$/s;

/** A whole line in the streamer's language. Reports of the session's own work stay as they come. */
export function entryText(entry: { trigger: string; label: string }, lookups: Lookups): string {
  const { t } = lookups;
  const { trigger, label } = entry;
  const cause = parseScare(label);
  if (cause) return `${t('Jumpscare')}: ${entryText({ trigger, label: cause }, lookups)}`;
  const action = parseActivity(entry);
  if (action) return actionText(trigger, action, action.who, lookups);
  const typed = trigger === 'chat_command' && TYPED.exec(label)?.groups;
  return typed ? t('{name} typed {text}', typed) : label;
}
