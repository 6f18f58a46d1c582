/*
 * Puts a webhook into words: a short and a long phrase for the list, and a full sentence for the
 * side panel. `sentenceOf` gets the condition from `whenPart` and the receiver from `toolPart`,
 * then fills one of four templates, chosen by whether there is a sound and a wait.
 */
import { plain } from '#launcher/kit/rich-text.tsx';
import type { Params } from '#launcher/kit/text.ts';
import { getLocale, t } from '#launcher/kit/text.ts';
import type { WebhookRow } from '../model/rows.ts';
import { describeAddress } from '../request/address.ts';
import { formatWait } from '../request/wait.ts';

// Texts for `Rich`. Whoever shows them follows the language with `useT`.

/** A gift that the catalogue doesn't name is just "a gift". */
const giftName = ({ gift, giftLabel }: WebhookRow): string | null => gift && plain(giftLabel);

/** `slots` places the chat command as `cmd`. */
export function whenPhrases(row: WebhookRow, slots: Params): { short: string; long: string } {
  // There is no default case. A new trigger without a case would return undefined, which strict
  // type checking reports.
  switch (row.mapping.trigger) {
    // Three outcomes: no `giftId` means any gift, an id with a known gift shows its name, and an
    // id without one falls back to "a gift".
    case 'gift': {
      if (!row.mapping.giftId)
        return { short: t('Sends **any gift**'), long: t('Someone sends **any gift**') };
      const gift = giftName(row);
      return gift
        ? { short: t('Sends a **{gift}**', { gift }), long: t('Someone sends a **{gift}**', { gift }) }
        : { short: t('Sends **a gift**'), long: t('Someone sends **a gift**') };
    }
    case 'follower':
      return { short: t('**Follows** you'), long: t('Someone **follows** you') };
    case 'share':
      return { short: t('**Shares** your LIVE'), long: t('Someone **shares** your LIVE') };
    case 'chat_command':
      return { short: t('Types {cmd}', slots), long: t('Someone types {cmd}', slots) };
  }
}

/**
 * Covers the same cases as `whenPhrases`, worded as the start of a sentence, so a new trigger
 * needs a case in both. The command goes in as text through `plain`, as this returns a string
 * without nodes.
 */
function whenPart(row: WebhookRow): string {
  const { trigger, giftId, chatCommand } = row.mapping;
  switch (trigger) {
    case 'gift': {
      if (!giftId) return t('When someone sends **any gift**');
      const gift = giftName(row);
      return gift ? t('When someone sends **{gift}**', { gift }) : t('When someone sends **a gift**');
    }
    case 'follower':
      return t('When someone **follows you**');
    case 'share':
      return t('When someone **shares your LIVE**');
    case 'chat_command':
      return t('When someone types **{command}**', { command: plain(chatCommand ?? '') });
  }
}

/**
 * A tool on this PC is never described by its host name. Elsewhere a recognised tool is named even
 * when `hidden` is true; only an unrecognised one switches between "your tool" and its host name.
 */
function toolPart(url: string, hidden: boolean): string {
  const { tool, where, hostname } = describeAddress(url);
  if (where === 'pc') return tool ? t('**{tool}** on this PC', { tool }) : t('**a tool on this PC**');
  const name = { tool: tool ?? (hidden ? t('your tool') : plain(hostname)) };
  return where === 'network' ? t('**{tool}** on your network', name) : t('**{tool}**', name);
}

/** All that a webhook does, in one sentence. */
export function sentenceOf(row: WebhookRow, hidden: boolean): string {
  const { url, cooldownMs } = row.mapping;
  // Filled for all four templates at once. `sound` matters only in the branch with audio, and
  // `wait` only when the cooldown is above zero.
  const parts = {
    when: whenPart(row),
    tool: toolPart(url, hidden),
    sound: plain(row.audio?.originalName ?? ''),
    wait: formatWait(cooldownMs, t, getLocale()),
  };
  if (row.audio) {
    return cooldownMs > 0
      ? t('{when}, this webhook tells {tool} who did it, plays **{sound}**, then waits **{wait}**.', parts)
      : t(
          '{when}, this webhook tells {tool} who did it and plays **{sound}**. No wait between sends.',
          parts,
        );
  }
  // A follower webhook without sound or cooldown, sent to an unrecognised online tool with
  // `hidden` true, reads: "When someone **follows you**, this webhook tells **your tool** who did
  // it. No wait between sends."
  return cooldownMs > 0
    ? t('{when}, this webhook tells {tool} who did it, then waits **{wait}**.', parts)
    : t('{when}, this webhook tells {tool} who did it. No wait between sends.', parts);
}
