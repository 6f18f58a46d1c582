import { queryOptions } from '@tanstack/react-query';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';

export const gamesOpts = queryOptions({
  queryKey: ['games', 'list'],
  queryFn: async () => unwrapIpc(await api.getGames()),
  staleTime: 300_000,
  refetchInterval: 30_000,
});
