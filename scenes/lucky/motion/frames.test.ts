/*
 * Covers how `luckyPlayClock` maps plan times to the message's timeline and how `luckyKeyframes`
 * turns frames into offsets for an animation.
 */
import { expect, test } from 'vitest';
import { luckyPlayClock } from './clock.ts';
import { luckyKeyframes } from './frames.ts';

const PLAN = { landMs: 5500, durationMs: 8400 };

// With 5000/8000, plan time 6950 is halfway through the tail, (6950 - 5500) / 2900, so it becomes
// 5000 + 0.5 * 3000 = 6500. The other two timelines fail the check and leave plan times unchanged.
test.each([
  [{ landMs: 5000, durationMs: 8000 }, [0, 2500, 5000, 6500, 8000]],
  [{ landMs: 0, durationMs: 8000 }, [0, 2750, 5500, 6950, 8400]],
  [{ landMs: 5000, durationMs: Number.NaN }, [0, 2750, 5500, 6950, 8400]],
])('the plan keeps to the timeline %j where that can be used', (timeline, times) => {
  expect([-1, 2750, 5500, 6950, 9000].map(luckyPlayClock(PLAN, timeline).at)).toEqual(times);
});

test('frames are sorted, a step keeps its order, and both ends are held', () => {
  const frames = [
    { at: 4200, opacity: 1 },
    { at: 4200, opacity: 0 },
    { at: Number.NaN, opacity: 0.1 },
    { at: 2100, opacity: 0.5 },
  ];
  const keyframes = luckyKeyframes(luckyPlayClock(PLAN, PLAN), frames);
  expect(keyframes.map(({ offset, opacity }) => `${offset?.toFixed(2)} ${opacity}`)).toEqual([
    '0.00 0.5',
    '0.25 0.5',
    '0.50 1',
    '0.50 0',
    '1.00 0',
  ]);
});
