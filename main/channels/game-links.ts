import type { gameLinkRows } from '#shared/channels/game-links.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { RemoteMinecraftLink, RobloxLinkCode } from '#shared/games/game-links.ts';
import { fail, ok } from '#shared/result.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member, withMembers } from '../service/with-members.ts';

const ROBLOX = '/api/roblox-link';
const MINECRAFT = '/api/minecraft/link';

export const gameLinkChannels = ({
  service,
}: {
  service: Pick<ServiceClient, 'get' | 'post'>;
}): HandlersOf<typeof gameLinkRows> => ({
  ROBLOX_GET_LINK_CODE: async (gameId) =>
    member(
      'linkCode',
      await service.get<{ linkCode: RobloxLinkCode | null }>(
        `${ROBLOX}?gameId=${encodeURIComponent(gameId)}`,
      ),
    ),
  async ROBLOX_RESET_LINK_CODE(gameId) {
    const answer = await service.post<{ linkCode?: RobloxLinkCode | null } | null>(ROBLOX, { gameId });
    if (!answer.ok) return answer;
    const linkCode = answer.data?.linkCode;
    return linkCode ? ok(linkCode) : fail('ROBLOX_LINK_CODE_EMPTY', APP_FAILURES.noRobloxCode);
  },
  ROBLOX_CHECK_HEARTBEAT: async (gameId) =>
    withMembers(
      ['connected'],
      await service.get(`/api/roblox-heartbeat?gameId=${encodeURIComponent(gameId)}`),
    ),

  MC_REMOTE_GET_LINK: async () =>
    member('link', await service.get<{ link: RemoteMinecraftLink | null }>(MINECRAFT)),
  MC_REMOTE_ENSURE_LINK: async (gameId) =>
    member('link', await service.post<{ link: RemoteMinecraftLink }>(MINECRAFT, { gameId })),
  MC_REMOTE_RESET_LINK: async (gameId) =>
    member('link', await service.post<{ link: RemoteMinecraftLink }>(`${MINECRAFT}/reset`, { gameId })),
});
