import { expect, test } from 'vitest';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createGameOpsLock } from './game-ops-lock.ts';

test('operations run one after another, whatever becomes of them', async () => {
  const { withGameOpsLock } = createGameOpsLock(virtualClock());
  const order: string[] = [];
  const run = (name: string, fails = false) =>
    withGameOpsLock(async () => {
      order.push(`${name} begins`);
      await Promise.resolve();
      order.push(`${name} ends`);
      if (fails) throw new Error(name);
      return name;
    });
  const outcomes = await Promise.allSettled([run('a'), run('b', true), run('c')]);
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
  expect(order).toEqual(['a begins', 'a ends', 'b begins', 'b ends', 'c begins', 'c ends']);
});

test('at the deadline the caller has its answer, and the next one waits for the roll-back', async () => {
  const clock = virtualClock(0);
  const { withGameOpsLock } = createGameOpsLock(clock);
  const late = withGameOpsLock(
    (signal) =>
      new Promise<void>((resolve) => {
        signal.addEventListener('abort', () => clock.after(2000, resolve));
      }),
    { deadlineMs: 90_000 },
  ).catch((error: Error) => error.message);
  let startedAt = -1;
  const next = withGameOpsLock(async () => {
    startedAt = clock.now();
  });
  await clock.advance(90_000);
  expect(await late).toContain('longer than 2 minutes');
  expect(startedAt).toBe(-1);
  await clock.advance(2000);
  await next;
  expect(startedAt).toBe(92_000);
});

test('an operation that ignores the stop holds the others up for five seconds only', async () => {
  const clock = virtualClock(0);
  const { withGameOpsLock } = createGameOpsLock(clock);
  void withGameOpsLock(() => new Promise(() => {}), { deadlineMs: 1000 }).catch(() => {});
  const next = withGameOpsLock(async () => clock.now());
  await clock.advance(6000);
  expect(await next).toBe(6000);
});

test('at the end of the application the running one puts everything back, and no other begins', async () => {
  const { withGameOpsLock, stopGameOps } = createGameOpsLock(virtualClock());
  const done: string[] = [];
  const running = withGameOpsLock(
    (signal) =>
      new Promise<void>((resolve) => {
        signal.addEventListener('abort', () => resolve(void done.push('rolled back')));
      }),
  );
  const waiting = withGameOpsLock(async () => done.push('began'));
  const outcomes = Promise.allSettled([running, waiting]);
  await settled();
  await stopGameOps();
  expect((await outcomes).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect(done).toEqual(['rolled back']);
});
