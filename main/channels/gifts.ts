import { refuseSetting } from '#shared/app/settings.ts';
import type { giftRows } from '#shared/channels/gifts.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { isGiftNoticeScope } from '#shared/live/gift-notices.ts';
import { fail, ok } from '#shared/result.ts';
import { platformOf } from '#shared/rules/effects.ts';
import type { GiftCatalog } from '../live/go-live/gift-catalogue.ts';
import { isUsableRegionalCatalog } from '../live/go-live/gift-catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed, member, withMembers } from '../service/with-members.ts';

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post'>;
  /** Reloads the gifts in the live session. */
  refreshLiveGifts(): void;
}

export function giftChannels({ service, refreshLiveGifts }: Operations): HandlersOf<typeof giftRows> {
  const tell = async (path: string, body: object) => confirmed(await service.post(path, body));

  async function regionalGifts() {
    const answer = withMembers(['gifts'], await service.get<GiftCatalog>('/api/gifts/v2'));
    return answer.ok && isUsableRegionalCatalog(answer.data) ? answer.data.gifts : null;
  }

  return {
    async GET_GIFTS(platform) {
      // Whatever the page offers from now on has to work in the running stream, too.
      refreshLiveGifts();
      const regional = (platform ?? 'tiktok') === 'tiktok' ? await regionalGifts() : null;
      if (regional && platform) return ok(regional);
      const query = platform ? `?platform=${encodeURIComponent(platform)}` : '';
      const plain = member('gifts', await service.get<GiftCatalog>(`/api/gifts${query}`));
      if (!regional) return plain;
      // The regional catalogue covers only TikTok, and all platforms were requested.
      const others = plain.ok ? plain.data.filter((gift) => platformOf(gift) !== 'tiktok') : [];
      return ok([...regional, ...others]);
    },

    GIFT_CATALOG_SEEN: (runId) =>
      isText(runId)
        ? tell('/api/me/gift-catalog/seen', { runId })
        : refuseSetting('INVALID_RUN_ID', 'Invalid catalog run id'),

    GET_GIFT_NOTICE: async (scope) =>
      isGiftNoticeScope(scope)
        ? withMembers(['items'], await service.get(`/api/me/gift-notices?scope=${encodeURIComponent(scope)}`))
        : fail('INVALID_SCOPE', 'Invalid gift notice scope'),

    ACK_GIFT_NOTICE: (scope, runId) =>
      isGiftNoticeScope(scope) && isText(runId)
        ? tell('/api/me/gift-notices/ack', { scope, runId })
        : fail('INVALID_GIFT_NOTICE', 'Invalid gift notice acknowledgement'),
  };
}
