import type { Account } from '#shared/account/account.ts';
import { isTikTokRegion } from '#shared/live/tiktok-regions.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { errorText, ok } from '#shared/result.ts';
import type { LocalSettings } from '../../app/local-settings.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import { writeQueue } from '../../service/write-queue.ts';
import type { LiveManager } from '../live-manager.ts';
import type { GiftCatalog } from './gift-catalogue.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post' | 'session'>;
  settings: Pick<LocalSettings, 'getTikTokRegion' | 'setTikTokRegion'>;
  manager: Pick<LiveManager, 'currentState' | 'sessionId' | 'updateConfig'>;
  getLiveGiftCatalog(): Promise<ApiResult<GiftCatalog>>;
  log: Log;
}

/** The service calls the United Kingdom by another code than the streamer's choice does. */
function regionOfMarket(marketCode: unknown): string | null {
  const code = typeof marketCode === 'string' ? marketCode.toLowerCase().replace(/^gb$/, 'uk') : null;
  return isTikTokRegion(code) ? code : null;
}

/** The country whose gifts the streamer's viewers send. */
export function createGiftRegion({ service, settings, manager, getLiveGiftCatalog, log }: Dependencies) {
  const inOrder = writeQueue(service);
  /** Incremented with every choice, so that an older response of the account is ignored. */
  let choices = 0;

  /** Reloads only the gift aliases of the running session. */
  async function refreshLiveAliases(): Promise<void> {
    if (manager.currentState === 'disconnected') return;
    const { sessionId } = manager;
    try {
      const catalog = await getLiveGiftCatalog();
      if (!catalog.ok) throw new Error(catalog.message);
      if (manager.sessionId === sessionId) manager.updateConfig({ aliases: catalog.data.aliases ?? {} });
    } catch (error) {
      log('warn', 'Failed to refresh gift aliases after region change', { err: errorText(error) });
    }
  }

  return {
    /** Null: nothing is chosen, neither here nor in the account. */
    async read(): Promise<ApiResult<{ region: string | null }>> {
      const stored = settings.getTikTokRegion();
      if (stored) return ok({ region: stored });
      const asked = choices;
      const me = withMembers(['giftSettings'], await service.get<Account>('/api/me'));
      if (asked !== choices) return ok({ region: settings.getTikTokRegion() });
      if (!me.ok) return me;
      const region = regionOfMarket(me.data.giftSettings?.marketCode);
      if (region) await settings.setTikTokRegion(region);
      return ok({ region });
    },

    change(region: string | null): Promise<ApiResult<{ success: true }>> {
      choices += 1;
      return inOrder('region', async () => {
        const choice = region === null ? { action: 'unlisted' } : { action: 'select', marketCode: region };
        const answer = withMembers(
          ['giftSettings'],
          await service.post<Pick<Account, 'giftSettings'>>('/api/me/gift-market', choice),
        );
        // A service that doesn't know markets leaves the choice to this machine.
        if (!answer.ok && answer.code !== 'NOT_FOUND') return answer;
        await settings.setTikTokRegion(region);
        await refreshLiveAliases();
        return ok({ success: true });
      });
    },
  };
}

export type GiftRegion = ReturnType<typeof createGiftRegion>;
