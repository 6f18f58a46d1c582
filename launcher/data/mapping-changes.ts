import type { MutationMeta } from '@tanstack/react-query';
import { useMutation } from '@tanstack/react-query';
import { useRef } from 'react';
import type { Change, New } from '#shared/channels/records.ts';
import type { TriggerMapping, TriggerMappingInput } from '#shared/rules/trigger-mapping.ts';
import { api } from './api.ts';
import { isTransient } from './ipc-error.ts';
import type { MappingOrder } from './mapping-order.ts';
import { applyOrder, storeOrder } from './mapping-order.ts';
import { triggerMappingOpts } from './mappings.ts';
import { markStale, useWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys, triggerMappingKeys } from './query-keys.ts';
import { sentOnce, untilAnswered } from './saving/lanes.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';
import { put } from './saving/rule-writes.ts';

const OWN_ERRORS = { showsOwnErrors: true };

/** Names the cached list to update. */
interface OfGame {
  gameId: string;
}

/** Invalidates a game's rules, and the banner cards that derive from them. */
export const markMappingsStale = (gameId: string): void =>
  markStale(triggerMappingKeys.list(gameId), bannerOverlayKeys.all);

/** After a failure, too: when only the answer was lost, the list has changed all the same. */
const readAgain = { onSettled: (_: unknown, __: unknown, { gameId }: OfGame) => markMappingsStale(gameId) };

/** Patches the cached list, so that a change shows before the refetch. */
const changeList = (gameId: string, change: (mappings: TriggerMapping[]) => TriggerMapping[]) =>
  queryClient.setQueryData<TriggerMapping[]>(
    triggerMappingKeys.list(gameId),
    (mappings) => mappings && change(mappings),
  );

export const useCreateTriggerMapping = (meta?: MutationMeta) =>
  useWrite((input: New<TriggerMappingInput> & OfGame) => untilAnswered(api.createTriggerMapping(input)), {
    ...readAgain,
    onSuccess: (created, { gameId }) => void changeList(gameId, (mappings) => put(mappings, created)),
    meta,
  });

const useUpdateTriggerMapping = () =>
  useWrite(
    ({ gameId: _, ...change }: Change<TriggerMappingInput> & OfGame) =>
      untilAnswered(api.updateTriggerMapping(change)),
    {
      ...readAgain,
      onSuccess(stored, { gameId }) {
        changeList(gameId, (mappings) =>
          mappings.map((mapping) => (mapping.id === stored.id ? stored : mapping)),
        );
      },
      meta: OWN_ERRORS,
    },
  );

const switchMapping = recordWrite({
  key: ({ gameId }: { id: string; enabled: boolean } & OfGame) => triggerMappingOpts.list(gameId).queryKey,
  lane: ({ id }) => `mapping:switch:${id}`,
  send: ({ id, enabled }) => api.updateTriggerMapping({ id, enabled }),
  optimistic: (mappings, { id, enabled }) =>
    mappings.map((mapping) => (mapping.id === id ? { ...mapping, enabled } : mapping)),
  stale: ({ gameId }) => [triggerMappingKeys.list(gameId), bannerOverlayKeys.all],
});
export const useSwitchTriggerMapping = () => useRecordWrite(switchMapping);

const deleteMapping = sentOnce((id: string) => untilAnswered(api.deleteTriggerMapping(id)));
export const useDeleteTriggerMapping = () =>
  useWrite(({ id }: { id: string } & OfGame) => deleteMapping(id), {
    ...readAgain,
    onSuccess(_, { id, gameId }) {
      changeList(gameId, (mappings) => mappings.filter((mapping) => mapping.id !== id));
    },
  });

export const useReorderTriggerMappings = () =>
  useMutation({
    mutationFn: (order: MappingOrder) => untilAnswered(storeOrder(order)),
    onMutate: applyOrder,
  });

/** The editor's writes. After a create whose answer was lost, the next one takes over what arrived. */
export function useGiftEventWriters() {
  const create = useCreateTriggerMapping(OWN_ERRORS).mutateAsync;
  const update = useUpdateTriggerMapping().mutateAsync;
  const knownBeforeLoss = useRef<ReadonlySet<string> | null>(null);

  async function createOnce({
    enabled,
    ...input
  }: New<TriggerMappingInput> & OfGame): Promise<TriggerMapping> {
    const list = triggerMappingOpts.list(input.gameId);
    const known = knownBeforeLoss.current;
    const stored = await queryClient.fetchQuery({ ...list, staleTime: known ? 0 : Number.POSITIVE_INFINITY });
    const arrived = known && stored.find(({ id }) => !known.has(id));
    try {
      return arrived ?? (await create(input));
    } catch (error) {
      if (isTransient(error)) knownBeforeLoss.current = new Set(stored.map(({ id }) => id));
      throw error;
    }
  }
  return { create: createOnce, update };
}
