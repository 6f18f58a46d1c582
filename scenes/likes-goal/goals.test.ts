/*
 * Checks the ladder of goals and the label text of the bar, both from configs as they would be
 * stored.
 */
import { expect, test } from 'vitest';
import { parseLikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { formatGoalLabel, goalMilestones } from './goals.ts';

/**
 * Goes through the parser, so a row names only what differs from the defaults.
 */
const configOf = (stored: object) => parseLikesGoalConfig(JSON.stringify(stored));

// In the last row, a target and a step of 0 still give a ladder that climbs by 1.
test.each([
  [{ incrementValue: 500 }, [1000, 1500, 2000, 2500, 3000, 3500]],
  [{ baseTarget: 500, incrementMode: 'double' }, [500, 1000, 2000, 4000, 8000, 16_000]],
  [{ baseTarget: 0, incrementValue: 0 }, [1, 2, 3, 4, 5, 6]],
])('the goals of %j', (stored, goals) => {
  expect(goalMilestones(configOf(stored))).toEqual(goals);
});

// `{percent}` is current against target, here 150 capped at 100, while the bare percentage is the
// fill, 0.666 rounded to 67. Placeholders are case-sensitive.
test.each([
  [{}, 1000, '1500 / 1000 likes'],
  [{ label: 7 }, 1000, '1500 / 1000 likes'],
  [{ label: '{percent} {Percent}' }, 1000, '100% {Percent}'],
  [{ label: '{percent}' }, 0, '0%'],
  [{ showNumbers: false, showPercent: true }, 1000, '67%'],
  [{ showNumbers: false }, 1000, null],
])('the label of %j on the way to %i', (stored, target, label) => {
  expect(formatGoalLabel(configOf(stored), { current: 1500, target, fillFraction: 0.666 })).toBe(label);
});
