import { queryOptions, useSuspenseQuery } from '@tanstack/react-query';
import type { GameCommandRequest } from '#shared/channels/games.ts';
import { api } from './api.ts';
import { stableQuery, useWrite } from './query.ts';
import { gameCommandKeys, gameKeys } from './query-keys.ts';

const GAME_CATALOG_REFRESH_INTERVAL = 30_000;

export const gameOpts = {
  list: queryOptions({
    ...stableQuery(gameKeys.list, () => api.getGames()),
    refetchInterval: GAME_CATALOG_REFRESH_INTERVAL,
  }),
  userGames: stableQuery(gameKeys.userGames, () => api.getUserGames()),
};
export const gameCommandOpts = {
  list: (gameId: string) => stableQuery(gameCommandKeys.list(gameId), () => api.getGameCommands(gameId)),
};

export const useGames = () => useSuspenseQuery(gameOpts.list);
export const useUserGames = () => useSuspenseQuery(gameOpts.userGames);
export const useGameCommands = (gameId: string) => useSuspenseQuery(gameCommandOpts.list(gameId));

export const useAddUserGame = () => useWrite((gameId: string) => api.addUserGame(gameId), gameKeys.userGames);
export const useRemoveUserGame = () =>
  useWrite((gameId: string) => api.removeUserGame(gameId), gameKeys.userGames);
export const useSendGameCommand = () =>
  useWrite((request: GameCommandRequest) => api.sendGameCommand(request));
