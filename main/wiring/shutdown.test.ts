/*
 * Checks the shutdown against a virtual clock, with one task that throws, two that never finish
 * and one that ends at once.
 */
import { expect, test } from 'vitest';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createShutdown } from './shutdown.ts';

const never = () => new Promise<void>(() => {});

test('tasks begin in order, once, and neither a failing nor a hanging one keeps the process', async () => {
  const clock = virtualClock();
  const warnings: unknown[] = [];
  const begun: string[] = [];
  const shutdown = createShutdown({ clock, log: (_level, _message, meta) => void warnings.push(meta?.task) });
  const task = (name: string, run: () => unknown, limitMs?: number) => ({
    name,
    limitMs,
    run() {
      begun.push(name);
      return run();
    },
  });
  shutdown.add(
    task('failing', () => {
      throw new Error('It broke');
    }),
    task('hanging', never),
    task('servers', never, 20_000),
    task('quick', () => {}),
  );
  let hasEnded = false;
  void shutdown.ended.then(() => {
    hasEnded = true;
  });

  shutdown.begin();
  shutdown.begin();
  expect(begun).toEqual(['failing', 'hanging', 'servers', 'quick']);
  // After 19,999 ms the default limit of 5000 has ended 'hanging', while 'servers' has 1 ms of its
  // own 20,000 left and still holds up the end.
  await clock.advance(19_999);
  expect(warnings).toEqual(['failing', 'hanging']);
  expect(hasEnded).toBe(false);
  await clock.advance(1);
  await settled();
  expect(hasEnded).toBe(true);
  // Four starts, not eight: the second begin() did nothing.
  expect(begun).toHaveLength(4);
});
