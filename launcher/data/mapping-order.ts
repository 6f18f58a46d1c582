import { keyedQueue } from '#shared/async.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale } from './query.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys, triggerMappingKeys } from './query-keys.ts';

/** The requested order of one platform's rules. */
export type MappingOrder = { gameId: string; platform: LivePlatform; orderedIds: string[] };

interface PendingOrder {
  order: MappingOrder;
  /** The order that the service last confirmed. */
  stored: readonly string[];
}

/** The newest unconfirmed order of each game and platform. */
const pendingOrders = new Map<string, PendingOrder>();
const enqueue = keyedQueue();
const keyOf = ({ gameId, platform }: MappingOrder) => `${platform} ${gameId}`;

/** Rows that aren't named, such as another platform's, keep their places. */
export function reordered(
  mappings: readonly TriggerMapping[],
  orderedIds: readonly string[],
): TriggerMapping[] {
  const byId = new Map(mappings.map((mapping) => [mapping.id, mapping]));
  const moved = orderedIds.flatMap((id) => byId.get(id) ?? []);
  const named = new Set(moved);
  let next = 0;
  return mappings.map((mapping) => (named.has(mapping) ? (moved[next++] ?? mapping) : mapping));
}

/** Applies pending orders to a fetched list, so that a refetch doesn't undo them. */
export const withPendingOrder = (gameId: string, mappings: TriggerMapping[]): TriggerMapping[] =>
  [...pendingOrders.values()]
    .filter(({ order }) => order.gameId === gameId)
    .reduce((list, { order }) => reordered(list, order.orderedIds), mappings);

const listOf = (gameId: string) =>
  queryClient.getQueryData<TriggerMapping[]>(triggerMappingKeys.list(gameId));

function show(gameId: string, orderedIds: readonly string[]): void {
  queryClient.setQueryData<TriggerMapping[]>(
    triggerMappingKeys.list(gameId),
    (mappings) => mappings && reordered(mappings, orderedIds),
  );
}

/** Applies the order optimistically. */
export function applyOrder(order: MappingOrder): void {
  const named = new Set(order.orderedIds);
  const present = (listOf(order.gameId) ?? []).map(({ id }) => id).filter((id) => named.has(id));
  pendingOrders.set(keyOf(order), { order, stored: pendingOrders.get(keyOf(order))?.stored ?? present });
  show(order.gameId, order.orderedIds);
}

/** One request per game at a time; superseded orders are never sent. */
export const storeOrder = (order: MappingOrder): Promise<void> =>
  enqueue(order.gameId, async () => {
    const { gameId } = order;
    const key = triggerMappingKeys.list(gameId);
    const newest = () => pendingOrders.get(keyOf(order));
    if (newest()?.order !== order) return;

    const before = queryClient.getQueryState(key)?.dataUpdateCount;
    const answer = await api.reorderTriggerMappings(order);
    const pending = newest();
    if (pending?.order !== order) {
      if (pending && answer.ok) pending.stored = order.orderedIds;
      return;
    }

    pendingOrders.delete(keyOf(order));
    if (!answer.ok) {
      show(gameId, pending.stored);
      markStale(key);
    } else {
      const state = queryClient.getQueryState(key);
      // The list was changed or refetched meanwhile, so either answer may be stale.
      if (state?.dataUpdateCount !== before || state?.fetchStatus === 'fetching') {
        // Without a view nothing replaces that read, and it may hold the old order.
        void queryClient.cancelQueries({ queryKey: key, exact: true });
        markStale(key);
      } else queryClient.setQueryData(key, withPendingOrder(gameId, answer.data));
      markStale(bannerOverlayKeys.all);
    }
    unwrapIpc(answer);
  });
