import type { WebhookTestRequest } from '#shared/channels/webhook-mappings.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { DEFAULT_WEBHOOK_PROFILE_ID, profileOf } from '#shared/rules/effects.ts';
import { api } from './api.ts';
import { markStale } from './query.ts';
import { jumpscareKeys, soundboardKeys, webhookKeys } from './query-keys.ts';
import { beginChange } from './saving/cached-record.ts';
import { sentOnce } from './saving/lanes.ts';
import { recordWrite } from './saving/record-write.ts';
import { put, ruleWrites } from './saving/rule-writes.ts';
import { webhookOpts } from './webhooks.ts';

const mappingsKey = webhookOpts.mappings.queryKey;
const profilesKey = webhookOpts.profiles.queryKey;

/** For what another record's write did to the webhooks; no older read undoes it. */
const amendWebhooks = (edit: (list: WebhookMapping[]) => WebhookMapping[]): void =>
  beginChange(mappingsKey, edit).confirm(edit);

export const setWebhooksEnabled = recordWrite({
  key: (_enabled: boolean) => webhookOpts.settings.queryKey,
  send: (enabled) => api.setWebhookMappingEnabled(enabled),
  optimistic: (settings, enabled) => ({ ...settings, enabled }),
  stale: () => [webhookKeys.settings],
});

export const webhookWrites = ruleWrites<WebhookMapping>({
  key: mappingsKey,
  edit: (webhooks, change) => change(webhooks),
  rules: (webhooks) => webhooks,
  read: () => api.getWebhookMappings(),
  create: (webhook) => api.createWebhookMapping(webhook),
  update: (change) => api.updateWebhookMapping(change),
  remove: (id) => api.deleteWebhookMapping(id),
  // Only the switch: the rest is shown as stored.
  optimistic: (webhook, { enabled = webhook.enabled }) => ({ ...webhook, enabled }),
});

export const sendWebhookTest = (request: WebhookTestRequest) => api.testWebhookMapping(request);

/** After a sound has left the library. */
export function forgetSound(soundId: string): void {
  amendWebhooks((list) =>
    list.map((webhook) =>
      webhook.audioUploadId === soundId ? { ...webhook, audioUploadId: null } : webhook,
    ),
  );
  markStale(soundboardKeys.mappings, jumpscareKeys.mappings);
}

export const createWebhookProfile = recordWrite({
  key: (_profile: { name?: string }) => profilesKey,
  send: (profile) => api.createWebhookProfile(profile),
  answered: (list, created) => ({ ...list, profiles: put(list.profiles, created) }),
});

export const renameWebhookProfile = recordWrite({
  key: (_change: { id: string; name: string | null }) => profilesKey,
  send: (change) => api.updateWebhookProfile(change),
  answered: (list, renamed) => ({ ...list, profiles: put(list.profiles, renamed) }),
});

export const switchWebhookProfile = recordWrite({
  key: (_id: string) => profilesKey,
  send: (id) => api.setActiveWebhookProfile(id),
  optimistic: (list, activeProfileId) => ({ ...list, activeProfileId }),
  stale: () => [webhookKeys.settings, webhookKeys.mappings],
});

const deleteProfileRecord = recordWrite({
  key: (_id: string) => profilesKey,
  send: (id) => api.deleteWebhookProfile(id),
  answered: ({ profiles, activeProfileId }, _, id) => ({
    profiles: profiles.filter((profile) => profile.id !== id),
    activeProfileId: activeProfileId === id ? DEFAULT_WEBHOOK_PROFILE_ID : activeProfileId,
  }),
});

/** Its webhooks of every platform go with it. */
export const deleteWebhookProfile = sentOnce(async (id: string): Promise<void> => {
  await deleteProfileRecord(id);
  amendWebhooks((list) => list.filter((webhook) => profileOf(webhook) !== id));
  markStale(webhookKeys.settings, webhookKeys.mappings);
});
