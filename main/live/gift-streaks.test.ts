/*
 * Feeds gift frames into a GiftStreakTracker and checks how many new units each one yields. The
 * cases in the table are sequences for one viewer and gift, played on a hand-moved clock against a
 * fresh tracker. A separate test covers the limit on remembered entries.
 */
import { expect, test } from 'vitest';
import type { GiftStreakFrame } from './gift-streaks.ts';
import { GiftStreakTracker } from './gift-streaks.ts';

/**
 * The milliseconds in after pass before the frame is sent, 1000 if left out. They are taken off
 * again before the tracker sees the frame.
 */
type Frame = Partial<GiftStreakFrame> & { after?: number };
const end = { repeatEnd: true };
const atomic = { atomic: true, repeatEnd: true };

/**
 * The units run parallel to the frames. Totals of 1, 4, 9 and a closing 9 give 1, 3, 5 and 0,
 * since a frame adds only what exceeds the highest total so far.
 */
const CASES: [name: string, frames: Frame[], units: number[]][] = [
  [
    'a combo counts what is new',
    [{ repeatCount: 1 }, { repeatCount: 4 }, { repeatCount: 9 }, { repeatCount: 9, ...end }],
    [1, 3, 5, 0],
  ],
  [
    'a frame that comes twice counts once',
    [
      { eventId: 'a', repeatCount: 3 },
      { eventId: 'a', repeatCount: 3 },
    ],
    [3, 0],
  ],
  ['a lower total begins a new combo', [{ repeatCount: 6 }, { repeatCount: 2 }], [6, 2]],
  ['after its end a combo begins anew', [{ repeatCount: 3, ...end }, { repeatCount: 5 }], [3, 5]],
  ['single gifts with ids of their own are two', [{ eventId: 'a' }, { eventId: 'b' }], [1, 1]],
  [
    'a combo keeps its count when the platform names it late',
    [{ repeatCount: 3 }, { repeatCount: 5, activityId: 'x' }, { repeatCount: 5, activityId: 'x', ...end }],
    [3, 2, 0],
  ],
  [
    'a late name on the closing frame belongs to the same combo',
    [{ repeatCount: 3 }, { repeatCount: 3, activityId: 'x', ...end }],
    [3, 0],
  ],
  [
    'a new combo takes nothing from an unfinished one',
    [
      { repeatCount: 5, activityId: 'x' },
      { repeatCount: 8, activityId: 'y' },
    ],
    [5, 8],
  ],
  [
    'combos side by side keep their own counts',
    [
      { repeatCount: 5, activityId: 'x' },
      { repeatCount: 2, activityId: 'y' },
      { repeatCount: 7, activityId: 'x' },
    ],
    [5, 2, 2],
  ],
  [
    'older frames of a named combo add nothing, however late they come',
    [
      { repeatCount: 5, activityId: 'x' },
      { repeatCount: 3, activityId: 'x', eventId: 'late' },
      { repeatCount: 7, activityId: 'x', ...end },
      { repeatCount: 6, activityId: 'x' },
    ],
    [5, 0, 2, 0],
  ],
  [
    'a gift that never forms combos counts each time it is sent',
    [
      { eventId: 'a', ...atomic },
      { eventId: 'b', ...atomic },
      { eventId: 'b', ...atomic },
    ],
    [1, 1, 0],
  ],
  [
    'whole gifts are gifts of their own, also where the catalogue says nothing',
    [
      { eventId: 'a', ...end },
      { eventId: 'b', ...end },
      { eventId: 'b', ...end },
    ],
    [1, 1, 0],
  ],
  [
    'whole combos are combos of their own, whatever their size',
    [
      { eventId: 'a', repeatCount: 2, ...end },
      { eventId: 'b', repeatCount: 2, ...end },
      { eventId: 'c', repeatCount: 5, ...end },
      { eventId: 'c', repeatCount: 5, ...end },
    ],
    [2, 2, 5, 0],
  ],
  [
    'a combo of a gift that should form none counts what is new',
    [
      { eventId: 'a', atomic: true },
      { eventId: 'b', atomic: true, repeatCount: 4 },
      { eventId: 'c', atomic: true, repeatCount: 9 },
      { eventId: 'd', ...atomic, repeatCount: 9 },
    ],
    [1, 3, 5, 0],
  ],
  [
    'a closing frame belongs to the single unit before it',
    [{ eventId: 'a' }, { eventId: 'b', ...end }, { eventId: 'c' }, { eventId: 'd', ...end }],
    [1, 0, 1, 0],
  ],
  ['ten minutes of silence end a combo', [{ repeatCount: 4 }, { repeatCount: 5, after: 600_001 }], [4, 5]],
];

test.each(CASES)('%s', (_, frames, units) => {
  let now = 0;
  const tracker = new GiftStreakTracker(() => now);
  const counted = frames.map(({ after = 1000, ...frame }) => {
    // Time moves before the frame is consumed, so an after of 600_001 puts it one millisecond past
    // the default lifetime of ten minutes.
    now += after;
    // The fallbackKey is the same throughout, so only ids, totals, flags and time can tell combos
    // apart. A frame that says nothing is one open unit without ids.
    const whole = { fallbackKey: 'ann-rose', repeatCount: 1, repeatEnd: false, atomic: false, ...frame };
    return tracker.consume(whole).newUnits;
  });
  expect(counted).toEqual(units);
});

test('remembers only so much', () => {
  // The clock stands at 0, so nothing can expire: only the limit of two entries can push something
  // out.
  const tracker = new GiftStreakTracker(() => 0, 1000, 2);
  const send = (fallbackKey: string, repeatCount: number) =>
    tracker.consume({ fallbackKey, repeatCount, repeatEnd: false, atomic: false }).newUnits;
  // The third key, c, drops the entry of a. The total of 4 then counts in full, not as 1 more than
  // the 3 before.
  expect([send('a', 3), send('b', 1), send('c', 1), send('a', 4)]).toEqual([3, 1, 1, 4]);
});
