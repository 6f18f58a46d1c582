/*
 * Defines the cached queries for a game's trigger mappings and for gifts, and the suspense hooks
 * that read them.
 */
import { useSuspenseQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { withPendingOrder } from './mapping-order.ts';
import { stableQuery } from './query.ts';
import { giftKeys, triggerMappingKeys } from './query-keys.ts';

export const triggerMappingOpts = {
  list: (gameId: string) =>
    stableQuery(triggerMappingKeys.list(gameId), async () => {
      // The answer stays wrapped, as in the gift query below. Only a successful list goes through
      // withPendingOrder before it is cached; a failure is passed on as it came.
      const answer = await api.getTriggerMappings(gameId);
      return answer.ok ? { ...answer, data: withPendingOrder(gameId, answer.data) } : answer;
    }),
};
export const giftOpts = {
  /** Without a platform, the gifts of all of them. */
  list: (platform?: string) => stableQuery(giftKeys.list(platform), () => api.getGifts(platform)),
};

export const useTriggerMappings = (gameId: string) => useSuspenseQuery(triggerMappingOpts.list(gameId));
export const useGifts = (platform?: string) => useSuspenseQuery(giftOpts.list(platform));
