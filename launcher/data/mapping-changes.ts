import { useMutation } from '@tanstack/react-query';
import type { Change, New } from '#shared/channels/records.ts';
import type { TriggerMapping, TriggerMappingInput } from '#shared/rules/trigger-mapping.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { applyOrder, storeOrder } from './mapping-order.ts';
import { markStale } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys, giftKeys, triggerMappingKeys } from './query-keys.ts';

/** Names the cached list to update. */
interface OfGame {
  gameId: string;
}

/** Invalidates a game's rules, and the banner cards that derive from them. */
export const markMappingsStale = (gameId: string): void =>
  markStale(triggerMappingKeys.list(gameId), bannerOverlayKeys.all);

/** Patches the cached list, so that a change shows before the refetch. */
const changeList = (gameId: string, change: (mappings: TriggerMapping[]) => TriggerMapping[]) =>
  queryClient.setQueryData<TriggerMapping[]>(
    triggerMappingKeys.list(gameId),
    (mappings) => mappings && change(mappings),
  );

export const useCreateTriggerMapping = () =>
  useMutation({
    mutationFn: async (input: New<TriggerMappingInput> & OfGame) =>
      unwrapIpc(await api.createTriggerMapping(input)),
    onSuccess: (_, { gameId }) => markMappingsStale(gameId),
  });

export const useUpdateTriggerMapping = () =>
  useMutation({
    mutationFn: async ({ gameId, ...change }: Change<TriggerMappingInput> & OfGame) =>
      unwrapIpc(await api.updateTriggerMapping(change)),
    onSuccess(stored, { gameId }) {
      changeList(gameId, (mappings) =>
        mappings.map((mapping) => (mapping.id === stored.id ? stored : mapping)),
      );
      markMappingsStale(gameId);
    },
  });

export const useDeleteTriggerMapping = () =>
  useMutation({
    mutationFn: async ({ id }: { id: string } & OfGame) => unwrapIpc(await api.deleteTriggerMapping(id)),
    onSuccess(_, { id, gameId }) {
      changeList(gameId, (mappings) => mappings.filter((mapping) => mapping.id !== id));
      markMappingsStale(gameId);
    },
  });

export const useReorderTriggerMappings = () => useMutation({ mutationFn: storeOrder, onMutate: applyOrder });

export const useImportMappingShare = () =>
  useMutation({
    mutationFn: async (input: { code: string; mode: 'merge' | 'replace' }) =>
      unwrapIpc(await api.importMappingShare(input)),
    onSuccess({ gameId }) {
      markMappingsStale(gameId);
      markStale(giftKeys.all);
    },
  });
