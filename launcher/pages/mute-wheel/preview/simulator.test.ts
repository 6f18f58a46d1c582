/*
 * Checks the simulator's frames and their timing under fake timers. setUp builds a simulator with
 * a fixed random source and logs each published frame as a short string: the time, then the spin's
 * action, the result's label and the mute time left, where present. The tests trigger actions, run
 * the timers and compare the log.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { realClock } from '#shared/clock.ts';
import { DEFAULT_MUTE_WHEEL_CONFIG, mergeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { createSimulator } from './simulator.ts';

// Starting at 0 makes the number before each logged frame the milliseconds since the test began.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/** Every spin lands on the first segment: 15 s on the mute wheel, nothing on the demute wheel. */
function setUp(patch: object = {}) {
  const config = mergeMuteWheelConfig(DEFAULT_MUTE_WHEEL_CONFIG, patch);
  const simulator = createSimulator({ config: () => config, clock: realClock, random: () => 0 });
  const frames: string[] = [];
  simulator.subscribe(() => {
    const { frame, receivedAt } = simulator.get();
    const parts = [frame?.spin?.action, frame?.result?.label, frame?.mute?.remainingMs];
    frames.push(`${receivedAt}: ${parts.filter(Boolean).join(' ')}`.trim());
  });
  return { simulator, frames };
}

const zeroWeights = [20, 40].map((seconds) => ({ seconds, weight: 0 }));

// The mute spins for 5000 ms, and its result stays for the gap of 1500. The countdown is set again
// at 6500 with 13500 left, so it ends 30 ms late, at 20030. With a gap of 0 the result still stays
// for 1200 ms, hence 6200.
test.each([
  ['a mute', {}, 'mute', ['0: mute', '5000: 15s 15000', '6500: 13500', '20030:']],
  [
    'a demute without a countdown or a gap',
    { play: { gapMs: 0 } },
    'demute',
    ['0: demute', '5000: Safe', '6200:'],
  ],
  ['a full unmute', {}, 'unmute', ['0: Unmuted', '1500:']],
  ['weights of 0', { demuteSegments: zeroWeights }, 'demute', ['0: demute', '5000: 20s', '6500:']],
] as const)('%s', (_name, patch, action, wanted) => {
  const { simulator, frames } = setUp(patch);
  simulator.trigger(action);
  vi.runAllTimers();
  expect(frames).toEqual(wanted);
});

test('tests wait their turn up to the queue’s limit, and add up to the longest mute', () => {
  const { simulator, frames } = setUp({ play: { queueMax: 1, maxMuteSeconds: 20 } });
  // The first press plays at once, the second fills the queue of one, and the other three are
  // dropped.
  for (let press = 0; press < 5; press++) simulator.trigger('mute');
  vi.runAllTimers();
  // Skips the two frames published by the presses. At 11500 the first mute has 8500 ms left; 15000
  // more would make 23500, which is capped at 20000.
  expect(frames.slice(2)).toEqual([
    '5000: 15s 15000',
    '6500: mute 13500',
    '11500: 15s 20000',
    '13000: 18500',
    '31530:',
  ]);
});

test('a reset leaves nothing behind, and a later simulator never repeats an id', () => {
  const { simulator, frames } = setUp();
  simulator.trigger('mute');
  simulator.trigger('mute');
  const firstId = simulator.get().frame?.spin?.id;
  // At 7000 the second spin is under way and the first mute still counts down, so reset has two
  // timers to cancel.
  vi.advanceTimersByTime(7000);
  simulator.reset();
  expect([frames.at(-1), vi.getTimerCount()]).toEqual(['7000:', 0]);

  const later = setUp().simulator;
  later.trigger('mute');
  expect(later.get().frame?.spin?.id).not.toBe(firstId);
});
