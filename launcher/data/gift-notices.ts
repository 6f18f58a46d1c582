import { useQuery } from '@tanstack/react-query';
import type { GiftNotice, GiftNoticeScope } from '#shared/live/gift-notices.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { useWrite } from './query.ts';
import { giftNoticeKeys } from './query-keys.ts';

/** Gifts that left the catalogue but are still used by one page's rules. */
export const useGiftRemovalNotice = (scope: GiftNoticeScope, enabled: boolean) =>
  useQuery({
    queryKey: giftNoticeKeys.scope(scope),
    queryFn: async () => unwrapIpc(await api.getGiftNotice(scope)),
    enabled,
    staleTime: 0,
    retry: false,
  });

export const useAckGiftNotice = () =>
  useWrite(({ scope, runId }: { scope: GiftNoticeScope; runId: string }) => api.ackGiftNotice(scope, runId), {
    onMutate: ({ scope, runId }) =>
      writePush(giftNoticeKeys.scope(scope), { runId, items: [] } satisfies GiftNotice),
  });
