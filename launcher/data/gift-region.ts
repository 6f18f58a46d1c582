import { useMutation, useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { refetched, stableQuery } from './query.ts';
import { authKeys, giftKeys, systemKeys } from './query-keys.ts';

/** The stored streaming country, or else the account's; undefined until one of them is read. Read at each mount. */
export const useTikTokRegion = (enabled: boolean): string | null | undefined =>
  useQuery({ ...stableQuery(systemKeys.giftRegion, () => api.getTikTokRegion()), staleTime: 0, enabled }).data
    ?.region;

/** Pass null when the streamer's country has no gift list. Resolves once gifts and account are refetched. */
export async function saveTikTokRegion(region: string | null): Promise<void> {
  unwrapIpc(await api.setTikTokRegion(region));
  writePush(systemKeys.giftRegion, { region });
  await Promise.all([refetched(giftKeys.all), refetched(authKeys.me)]);
}

export const useSetTikTokRegion = () =>
  // The region sheet shows the error.
  useMutation({ mutationFn: saveTikTokRegion, meta: { showsOwnErrors: true } });
