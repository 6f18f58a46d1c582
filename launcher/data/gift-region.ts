import { useMutation } from '@tanstack/react-query';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';
import { authKeys, giftKeys } from './query-keys.ts';

/** Pass null when the streamer's country has no gift list. Resolves once gifts and account are refetched. */
export const useSetTikTokRegion = () =>
  useMutation({
    mutationFn: async (code: string | null) => {
      unwrapIpc(await api.setTikTokRegion(code));
      await Promise.all([
        queryClient.invalidateQueries({ queryKey: giftKeys.all }),
        queryClient.invalidateQueries({ queryKey: authKeys.me }),
      ]);
    },
    // The region sheet shows the error.
    meta: { showsOwnErrors: true },
  });
