import { useEffectEvent, useInsertionEffect } from 'react';
import { accountForgotten, authEvents } from '#launcher/data/sign-in.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { WebhookDraft } from '../model/draft.ts';

interface KeptWebhook {
  mapping: WebhookMapping | null;
  /** What the draft started from. */
  initial: WebhookDraft;
  draft: WebhookDraft;
}

let kept: KeptWebhook | null = null;

/** The webhook that was being written when the sign-in expired. It waits for the same account to come back. */
export const keptWebhook = { get: (): KeptWebhook | null => kept };

accountForgotten.on((cause) => {
  if (cause !== 'expiry') kept = null;
});

/** Keeps what the open editor would lose. The editor has taken over what was kept before. */
export function useKeptWebhook(webhook: KeptWebhook, isDirty: boolean): void {
  const keep = useEffectEvent(() => {
    if (isDirty) kept = webhook;
  });
  // Maintenance hides the application, which would end a plain effect.
  useInsertionEffect(() => {
    kept = null;
    return authEvents.on(() => keep());
  }, []);
}
