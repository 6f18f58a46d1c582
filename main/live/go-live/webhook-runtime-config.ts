import type { ApiResult, Failure } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { DEFAULT_WEBHOOK_PROFILE_ID, profileOf } from '#shared/rules/effects.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { SettingsGroup } from '../../service/settings-group.ts';
import { withMembers } from '../../service/with-members.ts';

export const WEBHOOK_CONFIG_REQUEST_TIMEOUT_MS = 5000;

const failedTo = (load: string, { message, ...failure }: Failure): Failure => ({
  ...failure,
  message: `Failed to load ${load}: ${message}`,
});

/** The webhooks of the profile that the streamer has chosen. */
export async function loadWebhookRuntimeConfig(
  service: Pick<ServiceClient, 'get'>,
  settings: Pick<SettingsGroup, 'read'>,
): Promise<ApiResult<{ webhookMappings: WebhookMapping[] }>> {
  const options = { timeoutMs: WEBHOOK_CONFIG_REQUEST_TIMEOUT_MS };
  const [rules, stored] = await Promise.all([
    service
      .get<{ mappings: WebhookMapping[] }>('/api/webhook-mappings', options)
      .then((answer) => withMembers(['mappings'], answer)),
    settings.read(),
  ]);
  if (!rules.ok) return failedTo('webhook mappings', rules);
  if (!stored.ok) return failedTo('webhook settings', stored);
  const active = stored.data.activeProfile ?? DEFAULT_WEBHOOK_PROFILE_ID;
  return ok({ webhookMappings: rules.data.mappings.filter((rule) => profileOf(rule) === active) });
}
