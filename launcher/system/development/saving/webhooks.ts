/*
 * Defines the query for the list of webhook mappings and the write that changes one entry of it. A
 * change can alter the cached list at once, and the service's answer then replaces the whole
 * entry.
 */
import { api } from '#launcher/data/api.ts';
import { stableQuery } from '#launcher/data/query.ts';
import { webhookKeys } from '#launcher/data/query-keys.ts';
import { recordWrite } from '#launcher/data/saving/record-write.ts';
import type { Change } from '#shared/channels/records.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';

/** The samples edit the account's real webhooks. */
export const webhooksQuery = stableQuery(webhookKeys.mappings, () => api.getWebhookMappings());

/**
 * Only `enabled` is shown early: `{ id, enabled: false }` flips the entry, while `{ id, name }`
 * leaves the list as it is until the answer.
 */
export const changeWebhook = recordWrite({
  key: (_change: Change<WebhookMapping>) => webhooksQuery.queryKey,
  lane: ({ id }) => `webhook:${id}`,
  send: (change) => api.updateWebhookMapping(change),
  optimistic: (list, { id, enabled }) =>
    list.map((webhook) => (webhook.id === id && enabled !== undefined ? { ...webhook, enabled } : webhook)),
  answered: (list, answer) => list.map((webhook) => (webhook.id === answer.id ? answer : webhook)),
});
