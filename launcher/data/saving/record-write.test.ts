// @vitest-environment happy-dom
import { queryOptions, useQuery } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { forgetAccountData, queryClient } from '../query-client.ts';
import { recordWrite } from './record-write.ts';
import { heldWrites, pass } from './testing/held-writes.ts';

// Runs record writes against the launcher's query cache while reads and writes both hang until a
// test settles them, so each test fixes the order of reads, answers and refusals. The setup mounts
// a view that reads one record and returns the controls for starting and settling both sides. What
// counts is what the cache holds afterwards.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Look = { colour: string; font: string };
const OLD = { colour: 'grey', font: 'serif' };

async function setUp({ sideBySide = false, isRead = true } = {}) {
  const reads: ((look: Look) => void)[] = [];
  const options = queryOptions({
    queryKey: ['look'],
    queryFn: () => new Promise<Look>((resolve) => reads.push(resolve)),
  });
  const service = heldWrites<string>();
  const write = recordWrite({
    key: (_change: [keyof Look, string]) => options.queryKey,
    lane: sideBySide ? ([field]) => field : undefined,
    send: async ([, value]) => ok(await service.send(value)),
    optimistic: (look, [field, value]) => ({ ...look, [field]: value }),
    // Takes the service's answer, not the value sent: ' mono ' accepted as 'mono' leaves 'mono' in
    // the record.
    answered: (look, answer, [field]) => ({ ...look, [field]: answer }),
  });
  const view = renderPageHook(() => useQuery(options).data);
  const answerRead = (look: Look) => {
    // Settles the oldest open read, and does nothing when none is open.
    reads.shift()?.(look);
    return pass(1);
  };
  if (isRead) await answerRead(OLD);
  return {
    service,
    reads,
    answerRead,
    view,
    shown: () => queryClient.getQueryData(options.queryKey),
    poll: () => void queryClient.refetchQueries(options),
    // A refused write rejects. The tests judge it by the cache, so the rejection is swallowed
    // here.
    set: (field: keyof Look, value: string) => void write([field, value]).catch(() => {}),
  };
}

test('writes of a record go out in order, and an answer leaves a later change alone', async () => {
  const { service, shown, set } = await setUp();
  set('colour', 'red');
  set('colour', 'blue');
  await pass();
  expect(service.sent).toEqual(['red']);
  await service.accept('red');
  // Red is now the stored colour, but blue is still unanswered and stays on top of it.
  expect(shown()).toMatchObject({ colour: 'blue' });
  await service.refuse('blue');
  expect(shown()).toMatchObject({ colour: 'red' });
});

test('a refusal takes back only its own change, and the record is read again', async () => {
  const { service, reads, shown, set } = await setUp({ sideBySide: true });
  set('colour', 'red');
  set('font', ' mono ');
  await service.accept(' mono ', 'mono');
  await service.refuse('red');
  expect(shown()).toEqual({ colour: 'grey', font: 'mono' });
  expect(reads).toHaveLength(1);
});

test('no read that began before the answer undoes the write', async () => {
  const { service, answerRead, shown, poll, set } = await setUp();
  poll();
  set('colour', 'red');
  await answerRead(OLD);
  poll();
  // Begun after the write but before its answer: the new font is taken, and red is laid over the
  // grey.
  await answerRead({ ...OLD, font: 'mono' });
  expect(shown()).toEqual({ colour: 'red', font: 'mono' });
  poll();
  await service.accept('red');
  // Also begun before the answer, so its grey and its serif are both dropped.
  await answerRead(OLD);
  expect(shown()).toEqual({ colour: 'red', font: 'mono' });
});

test('a first read that a write cancelled is made up for', async () => {
  const { service, answerRead, shown, set } = await setUp({ isRead: false });
  set('colour', 'red');
  await answerRead(OLD);
  await service.accept('red');
  // Needs a second read to be open. Without one the cache would stay empty, because this write
  // names no `empty` record to start from.
  await answerRead({ ...OLD, colour: 'red' });
  expect(shown()).toMatchObject({ colour: 'red' });
});

test('after a log-out no answer reaches the cache, and nothing more is sent', async () => {
  const { service, view, shown, set } = await setUp();
  set('colour', 'red');
  set('colour', 'blue');
  await pass();
  // Unmounted first, so that no view is left to read the record into the emptied cache.
  view.unmount();
  forgetAccountData();
  await service.accept('red');
  expect([service.sent, shown()]).toEqual([['red'], undefined]);
});
