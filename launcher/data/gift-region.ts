import { useMutation } from '@tanstack/react-query';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';
import { authKeys, giftKeys } from './query-keys.ts';

/** Null: the streamer's country has no list of its own. Completes when gifts and account are up to date. */
export const useSetTikTokRegion = () =>
  useMutation({
    mutationFn: async (code: string | null) => {
      unwrapIpc(await api.setTikTokRegion(code));
      await Promise.all([
        queryClient.invalidateQueries({ queryKey: giftKeys.all }),
        queryClient.invalidateQueries({ queryKey: authKeys.me }),
      ]);
    },
    // The question shows it.
    meta: { showsOwnErrors: true },
  });
