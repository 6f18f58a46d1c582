import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { Cooldowns } from './cooldowns.ts';

const MINUTE = 60_000;

test('sweeping ends no rest early, and follows what the streamer has changed', async () => {
  const clock = virtualClock(0);
  const cooldowns = new Cooldowns(clock);
  cooldowns.start('long', 'ann');
  cooldowns.start('deleted');
  await clock.advance(5 * MINUTE);
  cooldowns.sweep((rule) => (rule === 'long' ? 10 * MINUTE : undefined));
  expect(cooldowns.pass('long', 10 * MINUTE, 'ann')).toBe(false);
  expect(cooldowns.pass('long', 10 * MINUTE, 'ben')).toBe(true);
  expect(cooldowns.isResting('deleted', 10 * MINUTE)).toBe(false);
  expect(cooldowns.pass('long', 5 * MINUTE, 'ann')).toBe(true);
});

test('a clock that is set back holds nobody', () => {
  let now = 100 * MINUTE;
  const cooldowns = new Cooldowns({ now: () => now });
  cooldowns.start('rule');
  now = 0;
  expect(cooldowns.pass('rule', MINUTE)).toBe(true);
});
