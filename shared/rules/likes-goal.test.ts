import { expect, test } from 'vitest';
import { LIKES_GOAL_DEFAULTS, parseLikesGoalConfig } from './likes-goal.ts';

const transparent = { kind: 'transparent' };

test.each([
  [null, LIKES_GOAL_DEFAULTS],
  ['no JSON', LIKES_GOAL_DEFAULTS],
  ['[1]', LIKES_GOAL_DEFAULTS],
  ['{"trigger":null}', LIKES_GOAL_DEFAULTS],
  [
    '{"celebrateStyle":"spin","background":{"kind":"solid","color":"red"}}',
    { celebrateStyle: 'pulse', background: transparent },
  ],
  ['{"background":{"kind":"solid","color":"#FF0050"}}', { background: { kind: 'solid', color: '#FF0050' } }],
  ['{"baseTarget":"2500","incrementValue":null}', { baseTarget: 2500, incrementValue: 1000 }],
  [
    '{"trigger":{"enabled":true,"commandId":"storm","delayMs":"soon"}}',
    { trigger: { enabled: true, commandId: 'storm', recurrence: 1, delayMs: 0, commandParams: {} } },
  ],
])('a stored goal of %s', (raw, expected) => {
  expect(parseLikesGoalConfig(raw)).toMatchObject(expected);
});
