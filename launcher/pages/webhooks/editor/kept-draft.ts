/*
 * Defines the draft kept for the webhook editor: the current edit, its starting point and the
 * mapping, if there is one.
 */
import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { WebhookDraft } from '../model/draft.ts';

interface KeptWebhook {
  mapping: WebhookMapping | null;
  /** What the draft started from. */
  initial: WebhookDraft;
  draft: WebhookDraft;
}

export const keptWebhook = createKeptDraft<KeptWebhook>(() => ({ kind: 'webhooks' }));
