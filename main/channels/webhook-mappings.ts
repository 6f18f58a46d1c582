/*
 * Answers the channels for webhook mappings and their profiles. Both kinds of rule are created,
 * updated and deleted through a rule family of their own, and both families share one refresh of
 * the live webhook list. The on/off switch lives in two places, the stored settings and the
 * manager's `switches`, and the handlers here keep the second in step with the first.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type {
  WebhookTestAnswer,
  WebhookTestRequest,
  webhookMappingRows,
} from '#shared/channels/webhook-mappings.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { WebhookMapping, WebhookProfile } from '#shared/rules/effects.ts';
import { DEFAULT_WEBHOOK_PROFILE_ID } from '#shared/rules/effects.ts';
import type { EffectSettings } from '../live/go-live/effect-settings.ts';
import type { LiveLists } from '../live/go-live/live-lists.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member, withMembers } from '../service/with-members.ts';

const PATH = '/api/webhook-mappings';
const PROFILES = '/api/webhook-profiles';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del'>;
  manager: Pick<LiveManager, 'switches'>;
  effectSettings: Pick<EffectSettings, 'webhooks'>;
  lists: Pick<LiveLists, 'webhooks'>;
  testWebhook(request: WebhookTestRequest): Promise<IpcResult<WebhookTestAnswer>>;
}

export function webhookMappingChannels({
  service,
  manager,
  effectSettings,
  lists,
  testWebhook,
}: Operations): HandlersOf<typeof webhookMappingRows> {
  // The object itself is kept, not its `webhooks` value: the assignment further down has to reach
  // the manager's own switches.
  const { switches } = manager;
  const { refresh } = lists.webhooks;
  const rules = createRuleFamily<WebhookMapping>({
    service,
    path: PATH,
    member: 'mapping',
    changed: refresh,
  });
  const profiles = createRuleFamily<WebhookProfile>({
    service,
    path: PROFILES,
    member: 'profile',
    changed: refresh,
  });
  return {
    async GET_WEBHOOK_MAPPING_SETTINGS() {
      const stored = await effectSettings.webhooks.read();
      if (!stored.ok) return stored;
      // The default applies only when no active profile is stored, that is, when the member is
      // undefined.
      const { activeProfile = DEFAULT_WEBHOOK_PROFILE_ID } = stored.data;
      // `enabled` is the live switch, not the stored one; only the profile is taken from the
      // stored settings.
      return ok({ enabled: switches.webhooks, activeProfileId: activeProfile });
    },
    async SET_WEBHOOK_MAPPING_ENABLED(enabled) {
      // Saved first, switched afterwards: if the save fails, the live session goes on as before
      // and the caller gets the failure. The text-to-speech settings work the other way round.
      const saved = await effectSettings.webhooks.write({ key: 'enabled', value: String(enabled) });
      if (!saved.ok) return saved;
      switches.webhooks = enabled;
      return ok({ success: true });
    },
    GET_WEBHOOK_MAPPINGS: async () =>
      member('mappings', await service.get<{ mappings: WebhookMapping[] }>(PATH)),
    CREATE_WEBHOOK_MAPPING: rules.create,
    UPDATE_WEBHOOK_MAPPING: rules.update,
    DELETE_WEBHOOK_MAPPING: rules.delete,
    TEST_WEBHOOK_MAPPING: testWebhook,

    GET_WEBHOOK_PROFILES: async () => withMembers(['profiles'], await service.get(PROFILES)),
    CREATE_WEBHOOK_PROFILE: profiles.create,
    UPDATE_WEBHOOK_PROFILE: profiles.update,
    DELETE_WEBHOOK_PROFILE: profiles.delete,
    async SET_ACTIVE_WEBHOOK_PROFILE(profileId) {
      const answer = await service.put<{ activeProfileId: string }>(`${PROFILES}/active`, { profileId });
      // Judged by `mayBeStored` rather than by `ok`, so the condition for a refresh isn't simply
      // success. The refresh isn't awaited, and the answer doesn't depend on it.
      if (mayBeStored(answer)) refresh();
      return withMembers(['activeProfileId'], answer);
    },
  };
}
