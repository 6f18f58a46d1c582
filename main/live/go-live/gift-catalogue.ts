import type { Gift } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';

export type GiftCatalog = { mode?: string; gifts: Gift[]; aliases?: Record<string, string> };

export const isUsableRegionalCatalog = ({ mode, gifts }: GiftCatalog): boolean =>
  mode === 'regional' && gifts.length > 0;

/** The gifts of the streamer's own region where the service knows it, else those of the region that they chose. */
export async function getLiveGiftCatalog(
  service: Pick<ServiceClient, 'get'>,
  region: string,
): Promise<ApiResult<GiftCatalog>> {
  const regional = withMembers(['gifts'], await service.get<GiftCatalog>('/api/gifts/v2'));
  if (regional.ok && isUsableRegionalCatalog(regional.data)) return regional;
  return withMembers(
    ['gifts'],
    await service.get<GiftCatalog>(`/api/gifts?region=${encodeURIComponent(region)}`),
  );
}
