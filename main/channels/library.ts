import type { libraryRows } from '#shared/channels/library.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { UserGame } from '#shared/games/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed, member, withMembers } from '../service/with-members.ts';

const PATH = '/api/user-games';

export const libraryChannels = ({
  service,
}: {
  service: Pick<ServiceClient, 'get' | 'post' | 'put' | 'del'>;
}): HandlersOf<typeof libraryRows> => ({
  GET_USER_GAMES: async () => member('userGames', await service.get<{ userGames: UserGame[] }>(PATH)),
  ADD_USER_GAME: async (gameId) =>
    member('userGame', await service.post<{ userGame: UserGame }>(PATH, { gameId })),
  REMOVE_USER_GAME: async (gameId) => confirmed(await service.del(`${PATH}/${encodeURIComponent(gameId)}`)),
  REORDER_USER_GAMES: async (gameIds) =>
    withMembers(['userGames'], await service.put(`${PATH}/reorder`, { gameIds })),
});
