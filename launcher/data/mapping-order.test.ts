// @vitest-environment happy-dom

import { QueryObserver } from '@tanstack/react-query';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { stubApi } from '#launcher/testing/render-page.tsx';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MappingOrder } from './mapping-order.ts';
import { applyOrder, storeOrder } from './mapping-order.ts';
import { triggerMappingOpts } from './mappings.ts';
import { queryClient } from './query-client.ts';

type Answer = IpcResult<TriggerMapping[]>;
const rule = (id: string): TriggerMapping => ({
  id,
  gameId: 'isles',
  trigger: 'follower',
  enabled: true,
  platform: id.startsWith('y') ? 'youtube' : 'tiktok',
});
const rules = (ids: string) => ids.split(' ').map(rule);

/** Pending reorder requests. */
let sent: { order: MappingOrder; answer: (answer: Answer) => void }[] = [];
let read: () => Promise<Answer> = async () => ok([]);
const api = {
  reorderTriggerMappings: (order: MappingOrder) =>
    new Promise<Answer>((answer) => void sent.push({ order, answer })),
  getTriggerMappings: () => read(),
} satisfies ApiStubs;

const list = triggerMappingOpts.list('isles');
const shown = () =>
  queryClient
    .getQueryData(list.queryKey)
    ?.map(({ id }) => id)
    .join(' ');
const orders = () => sent.map(({ order }) => order.orderedIds.join(' '));
function move(ids: string): Promise<void> {
  const order: MappingOrder = { gameId: 'isles', platform: 'tiktok', orderedIds: ids.split(' ') };
  applyOrder(order);
  return storeOrder(order);
}

beforeEach(() => {
  sent = [];
  stubApi(api);
  queryClient.setQueryData(list.queryKey, rules('a y1 b c y2'));
});

test('of quick moves the first and the newest are sent, and no older answer undoes the newest', async () => {
  const first = move('b a c');
  await vi.waitFor(() => expect(orders()).toEqual(['b a c']));
  const moves = [first, move('b c a'), move('c b a')];
  expect(shown()).toBe('c y1 b a y2');
  sent[0]?.answer(ok(rules('b y1 a c y2')));
  await vi.waitFor(() => expect(orders()).toEqual(['b a c', 'c b a']));
  expect(shown()).toBe('c y1 b a y2');

  // Read before the service has the newest order.
  read = async () => ok(rules('b y1 a c y2 y3'));
  await queryClient.fetchQuery({ ...list, staleTime: 0 });
  expect(shown()).toBe('c y1 b a y2 y3');

  sent[1]?.answer(ok(rules('c y1 b a y2 y3')));
  await Promise.all(moves);
  expect(shown()).toBe('c y1 b a y2 y3');
});

test('what the service refuses goes back to the order that it has', async () => {
  read = () => new Promise(() => {});
  const first = move('b a c');
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  const second = move('b c a');
  sent[0]?.answer(ok(rules('b y1 a c y2')));
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  sent[1]?.answer(fail('DB_ERROR', 'Not stored'));
  await first;
  await expect(second).rejects.toThrow('Not stored');
  expect(shown()).toBe('b y1 a c y2');
});

test.each([true, false])(
  'a read from before the move that arrives after it changes nothing (page open: %s)',
  async (isOpen) => {
    const late = deferred<Answer>();
    const unsubscribe = isOpen ? new QueryObserver(queryClient, list).subscribe(() => {}) : () => {};
    onTestFinished(unsubscribe);
    read = () => late.promise;
    void queryClient.fetchQuery({ ...list, staleTime: 0 });
    const moved = move('b a c');
    await vi.waitFor(() => expect(sent).toHaveLength(1));
    read = async () => ok(rules('b y1 a c y2'));
    sent[0]?.answer(ok(rules('b y1 a c y2')));
    await moved;
    late.resolve(ok(rules('a y1 b c y2')));
    await vi.waitFor(() => expect(queryClient.isFetching()).toBe(0));
    expect(shown()).toBe('b y1 a c y2');
  },
);

test('an answer that knows nothing of a later change gives way to a fresh list', async () => {
  const moved = move('b a c');
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  queryClient.setQueryData(list.queryKey, rules('b y1 a'));
  sent[0]?.answer(ok(rules('b y1 a c y2')));
  await moved;
  expect(shown()).toBe('b y1 a');
  expect(queryClient.getQueryState(list.queryKey)?.isInvalidated).toBe(true);
});
