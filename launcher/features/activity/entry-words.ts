import { plainWords } from '#launcher/data/error-words.ts';
import type { Translate, TranslateCatalog } from '#launcher/kit/text.ts';
import { tCount } from '#launcher/kit/text.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import { parseActivity, parseScare } from '#shared/live/activity-labels.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import { textKey } from '#shared/text-key.ts';
import { parseFailedCommand } from './failed-command.ts';

interface Lookups {
  t: Translate;
  tCatalog: TranslateCatalog;
  tGift: (name: string) => string;
  commandName: (code: string) => string;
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

/** Everyday lines that aren't matched against gift events. The groups are the placeholders. */
const NOTES = [
  ['chat_command', /^(?<name>.+?) typed (?<text>.+)$/s, textKey('{name} typed {text}')],
  ['follower', /^Overlay alert sent for (?<name>.+)$/s, textKey('Overlay alert sent for {name}')],
  [
    'follower',
    /^(?<name>.+) followed again \(/s,
    textKey("{name} followed again (only a viewer's first follow each hour fires)"),
  ],
  ['like', /^Likes goal reached$/, textKey('Likes goal reached')],
  ['gift', /^Vizar plays need a game/, textKey('Vizar plays need a game: open a game page')],
] as const;

const DROP_REASONS = [
  textKey('queue full'),
  textKey('game changed'),
  textKey('game not responding'),
  textKey('waited too long'),
  textKey('turned off'),
  textKey('trigger removed'),
  textKey('not live on a game'),
];

function reasonText(reason: string, t: Translate): string {
  const known = DROP_REASONS.find((key) => key === reason);
  return known ? t(known) : reason;
}

/** A report of plays that never ran; null for any other. */
function lossText(report: string, t: Translate): string | null {
  if (report === ': play refused (turned off)') return `: ${t('play refused (turned off)')}`;
  const [, discarded] = /^: (\d+) queued plays? discarded$/.exec(report) ?? [];
  if (discarded)
    return `: ${tCount(Number(discarded), '{count} queued play discarded', '{count} queued plays discarded')}`;
  const [, dropped, why = ''] = /^: (\d+) plays? dropped, (.+)$/.exec(report) ?? [];
  if (!dropped) return null;
  const reason = reasonText(why, t);
  return `: ${tCount(Number(dropped), '{count} play dropped, {reason}', '{count} plays dropped, {reason}', { reason })}`;
}

const PLAY_NAMES = [...Object.values(KIND_NAMES), textKey('Mute Wheel')];

/** What follows one of these names. */
function playText(report: string, { t, tCatalog, tGift }: Lookups): string {
  const skipped = /^ → (.+) skipped(?: \(([^()]+)\))?$/s.exec(report);
  if (skipped) {
    const [, prize = '', reason] = skipped;
    return ` → ${t('{prize} skipped', { prize: tCatalog(prize) })}${reason ? ` (${reasonText(reason, t)})` : ''}`;
  }
  const outcome = /^( \(queue full\))? → (.+) \((.+?)(, animation only)?\)$/s.exec(report);
  if (!outcome) return lossText(report, t) ?? report;
  const [, instant, prize = '', sender = '', unfired] = outcome;
  const cause = sender === 'test' ? t('test') : sender.replace(/(?<=, )[^,]+$/, (gift) => tGift(gift));
  const queue = instant ? ` (${t('queue full')})` : '';
  return `${queue} → ${tCatalog(prize)} (${cause}${unfired ? `, ${t('animation only')}` : ''})`;
}

/** A game command that failed; null for any other line. */
function failureText(label: string, { t, commandName }: Lookups): string | null {
  const failure = parseFailedCommand(label);
  if (!failure) return null;
  const { code, reason } = failure;
  const sentence = t("{name} didn't run.", { name: commandName(code) });
  return reason ? `${sentence} ${plainWords({ code: 'MOD_UNREACHABLE', message: reason })}` : sentence;
}

/** What the end of a session has cost; null for any other line. */
export function discardText(label: string): string | null {
  const [, discarded] = /^(\d+) queued Vizar plays? discarded$/.exec(label) ?? [];
  if (!discarded) return null;
  return tCount(
    Number(discarded),
    '{count} queued Vizar play discarded',
    '{count} queued Vizar plays discarded',
  );
}

/** A whole line in the streamer's language. */
export function entryText(entry: { trigger: string; label: string }, lookups: Lookups): string {
  const { t } = lookups;
  const { trigger, label } = entry;
  const cause = parseScare(label);
  if (cause) return `${t('Jumpscare')}: ${entryText({ trigger, label: cause }, lookups)}`;
  const action = parseActivity(entry);
  if (action) return actionText(trigger, action, action.who, lookups);
  for (const [noted, pattern, sentence] of NOTES) {
    const match = noted === trigger && pattern.exec(label);
    if (match) return t(sentence, match.groups);
  }
  const failure = failureText(label, lookups);
  if (failure) return failure;
  const discarded = discardText(label);
  if (discarded) return discarded;
  const kind = PLAY_NAMES.find((name) => label.startsWith(name));
  return kind ? t(kind) + playText(label.slice(kind.length), lookups) : label;
}
