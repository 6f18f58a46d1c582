/*
 * Runs a BatchReporter on a virtual clock against a fake service and checks when batches go out,
 * what survives an outage and what is logged. Each test builds its own reporter and sets
 * state.answer to decide how later posts end.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { BatchReporter } from './batch-reporter.ts';

function reporter() {
  const clock = virtualClock(0);
  const posts: { at: number; records: number[] }[] = [];
  const logged: string[] = [];
  const state = { answer: (): ApiResult | Promise<ApiResult> => ok({}) };
  const post = async (_: string, records: unknown) => {
    posts.push({ at: clock.now(), records: records as number[] });
    return (await state.answer()) as ApiResult<never>;
  };
  const log = (_: unknown, message: string) => logged.push(message);
  const batch = new BatchReporter<number>('/api/reports', 'Reports', { service: { post }, clock, log });
  const enqueue = (from: number, to: number) => {
    for (let record = from; record <= to; record++) batch.enqueue(record);
  };
  return { clock, posts, logged, state, batch, enqueue };
}

test('twenty records go out at once, fewer after half a minute', async () => {
  const { clock, posts, enqueue } = reporter();
  enqueue(1, 20);
  await clock.advance(1000);
  enqueue(21, 22);
  await clock.advance(30_000);
  // The twentieth record's flush cancels the timer that the first one started. Records 21 and 22
  // therefore start a new one at 1000 and go out at 31,000, not at 30,000.
  expect(posts.map(({ at, records }) => [at, records.length])).toEqual([
    [0, 20],
    [31_000, 2],
  ]);
});

test('in an outage new records wait for the regular flush, and the oldest give way', async () => {
  const { clock, posts, state, enqueue } = reporter();
  state.answer = () => fail('NETWORK_ERROR', 'down');
  enqueue(1, 20);
  await clock.advance(1000);
  enqueue(21, 600);
  await clock.advance(28_000);
  expect(posts).toHaveLength(1);
  state.answer = () => ok({});
  await clock.advance(30_000);
  // The queue holds 500, so of 600 records the first 100 are gone and 101 to 600 remain.
  expect(posts.slice(1).flatMap(({ records }) => records)).toEqual(
    Array.from({ length: 500 }, (_, i) => i + 101),
  );
});

test('each outage is logged once', async () => {
  const { clock, logged, state, enqueue } = reporter();
  for (let outage = 0; outage < 2; outage++) {
    state.answer = () => fail('NETWORK_ERROR', 'down');
    enqueue(1, 20);
    // Some twenty flushes fail in this time, 30 seconds apart, but only the first is logged. The
    // success afterwards ends the outage, so the next one is logged again.
    await clock.advance(600_000);
    state.answer = () => ok({});
    await clock.advance(30_000);
  }
  expect(logged).toEqual(Array(2).fill('Reports: flush failed, will retry'));
});

test('a refused batch is dropped', async () => {
  const { clock, posts, state, enqueue } = reporter();
  // A refusal isn't requeued, so the queue is empty and no timer is left to post again.
  state.answer = () => fail('VALIDATION_ERROR', 'no');
  enqueue(1, 20);
  await clock.advance(60_000);
  expect(posts).toHaveLength(1);
});

test('a flush at the end waits for the one that runs', async () => {
  const { state, batch, enqueue, posts } = reporter();
  let answer = (_: ApiResult) => {};
  state.answer = () => new Promise((resolve) => (answer = resolve));
  enqueue(1, 20);
  batch.enqueue(21);
  let isDone = false;
  const flushed = batch.flush().then(() => (isDone = true));
  // Only the first post hangs. The joined flush goes on to send record 21, and that post is
  // answered at once.
  state.answer = () => ok({});
  await new Promise(setImmediate);
  expect(isDone).toBe(false);
  answer(ok({}));
  await flushed;
  expect(posts.flatMap(({ records }) => records)).toHaveLength(21);
});
