/*
 * Words the editor's sentences about a webhook and proposes a name for it from its event and the
 * host it points at.
 */
import { t } from '#launcher/kit/text.ts';
import type { WebhookDraft } from '../model/draft.ts';
import { commandOf } from '../model/draft.ts';
import { describeAddress, hostLabel } from '../request/address.ts';

export const SAMPLE_COMMAND = '!command';

/** The subject of the editor's sentences. The caller follows the language with `useT`. */
export function eventWord({ trigger, chatCommand }: WebhookDraft, giftName: string | null): string {
  switch (trigger) {
    case 'gift':
      return giftName ? t('A {gift}', { gift: giftName }) : t('A gift');
    case 'chat_command':
      return commandOf(chatCommand) || SAMPLE_COMMAND;
    case 'follower':
      return t('A follow');
    case 'share':
      return t('A share');
  }
}

export function suggestedName(event: string, url: string, hidden: boolean): string {
  const address = describeAddress(url);
  return `${event} → ${address.valid && !hidden ? hostLabel(address) : '…'}`;
}
