import { expect, test } from 'vitest';
import { cachedFor, keyedQueue, mapLimited, singleFlight } from './async.ts';

const deferred = () => {
  let settle: (value: string) => void = () => {};
  const promise = new Promise<string>((resolve) => {
    settle = resolve;
  });
  return { promise, settle };
};

test('callers of one key share a run, and the next one starts anew', async () => {
  let runs = 0;
  const load = singleFlight(
    async (key: string) => `${key}${++runs}`,
    (key) => key,
  );
  expect(await Promise.all([load('a'), load('a'), load('b')])).toEqual(['a1', 'a1', 'b2']);
  expect(await load('a')).toBe('a3');
});

test('writes of one record keep their order, also after a failure', async () => {
  const queue = keyedQueue();
  const slow = deferred();
  const done: string[] = [];
  const write = (key: string, name: string, before: Promise<unknown> = Promise.resolve()) =>
    queue(key, () => before.then(() => void done.push(name)));
  const all = [
    write('a', 'a1', slow.promise),
    queue('a', () => Promise.reject(new Error())),
    write('a', 'a3'),
    write('b', 'b1'),
  ];
  await all[3];
  expect(done).toEqual(['b1']);
  slow.settle('');
  await Promise.allSettled(all);
  expect(done).toEqual(['b1', 'a1', 'a3']);
});

test('an answer is reused for a while, a failure never', async () => {
  let now = 0;
  let loads = 0;
  const read = cachedFor(
    100,
    async () => {
      loads += 1;
      if (loads === 1) throw new Error('once');
      return loads;
    },
    { clock: { now: () => now } },
  );
  await expect(read()).rejects.toThrow('once');
  expect([await read(), await read()]).toEqual([2, 2]);
  now = 100;
  expect(await read()).toBe(3);
  read.forget();
  expect(await read()).toBe(4);
});

test('only so many run at once, and the results keep their order', async () => {
  let running = 0;
  let most = 0;
  const results = await mapLimited([30, 10, 20, 5], 2, async (value) => {
    most = Math.max(most, ++running);
    await Promise.resolve();
    running -= 1;
    return value * 2;
  });
  expect(results).toEqual([60, 20, 40, 10]);
  expect(most).toBe(2);
});
