import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult, Failure } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { SettingsGroup } from '../../service/settings-group.ts';
import { withMembers } from '../../service/with-members.ts';
import type { LiveConfigPatch, LiveManager } from '../live-manager.ts';
import type { GiftCatalog } from './gift-catalogue.ts';
import { loadLikeGoalBars } from './like-goal-bars.ts';
import type { LiveRefresher } from './live-refresher.ts';
import { createLiveRefresher } from './live-refresher.ts';
import { loadWebhookRuntimeConfig } from './webhook-runtime-config.ts';

/** One list of the live configuration, as the service stores it. */
export interface LiveList extends LiveRefresher<LiveConfigPatch> {
  read(gameId: string | null): Promise<ApiResult<LiveConfigPatch>>;
}

interface Dependencies {
  service: Pick<ServiceClient, 'get'>;
  manager: Pick<LiveManager, 'scope' | 'updateConfig'>;
  webhookSettings: Pick<SettingsGroup, 'read'>;
  getLiveGiftCatalog(): Promise<ApiResult<GiftCatalog>>;
  clock: Clock;
  log: Log;
}

/** Everything that the streamer may edit while live. */
export function createLiveLists({
  service,
  manager,
  webhookSettings,
  getLiveGiftCatalog,
  clock,
  log,
}: Dependencies) {
  const list = (read: LiveList['read'], failed?: (failure: Failure) => void): LiveList => ({
    read,
    ...createLiveRefresher<LiveConfigPatch>({
      scope: () => manager.scope,
      load: ({ gameId }) => read(gameId),
      apply: (patch) => manager.updateConfig(patch),
      failed,
      clock,
    }),
  });
  /** A list that the service returns as one member. */
  const plainList = (path: string, member: string, part: keyof LiveConfigPatch) =>
    list(async () => {
      const answer = withMembers([member], await service.get<Record<string, unknown>>(path));
      return answer.ok ? ok({ [part]: answer.data[member] ?? [] }) : answer;
    });

  return {
    mappings: list(async (gameId) => {
      if (!gameId) return ok({ mappings: [] });
      const query = `gameId=${encodeURIComponent(gameId)}&_t=${clock.now()}`;
      return withMembers(
        ['mappings'],
        await service.get<{ mappings: TriggerMapping[] }>(`/api/user-trigger-mappings?${query}`),
      );
    }),
    gifts: list(async () => {
      const answer = await getLiveGiftCatalog();
      if (!answer.ok) return answer;
      const { gifts, aliases = {} } = answer.data;
      // A running stream goes on with the gifts that it knows.
      return ok(gifts.length ? { gifts, aliases } : {});
    }),
    audio: plainList('/api/audio', 'uploads', 'audioUploads'),
    sounds: plainList('/api/soundboard-mappings', 'mappings', 'soundboardMappings'),
    scares: plainList('/api/jumpscare-mappings', 'mappings', 'jumpscareMappings'),
    webhooks: list(
      () => loadWebhookRuntimeConfig(service, webhookSettings),
      ({ code, message, requestId }) =>
        log('warn', 'Failed to refresh live webhook config', { code, message, requestId }),
    ),
    alwaysRead: plainList('/api/tts-user-overrides', 'overrides', 'ttsUserOverrides'),
    likeGoals: list(
      () => loadLikeGoalBars(service),
      ({ message }) => log('warn', 'Failed to refresh likeGoalBars after overlay save', { err: message }),
    ),
  };
}

export type LiveLists = ReturnType<typeof createLiveLists>;
