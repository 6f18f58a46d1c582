import type { AppBanner, Changelog, NewsPost } from '#shared/app/content.ts';
import type { contentRows } from '#shared/channels/content.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member, withMembers } from '../service/with-members.ts';

export const contentChannels = ({
  service,
}: {
  service: Pick<ServiceClient, 'get'>;
}): HandlersOf<typeof contentRows> => ({
  GET_NEWS: async () => member('news', await service.get<{ news: NewsPost[] }>('/api/news')),
  GET_BANNER: async () => member('banner', await service.get<{ banner: AppBanner | null }>('/api/banner')),
  GET_APP_STATUS: async () =>
    withMembers(['maintenance', 'minDesktopVersion'], await service.get('/api/app-status')),
  GET_CHANGELOGS: async () =>
    member('changelogs', await service.get<{ changelogs: Changelog[] }>('/api/changelogs')),
});
