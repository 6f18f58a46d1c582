import { expect, test } from 'vitest';
import { parseSoundOverlapSettings } from './sound-overlap.ts';

const DEFAULTS = {
  mode: 'off',
  bouncer_max: 3,
  bouncer_overflow: 'stop-oldest',
  priority_default: 50,
  priority_overlap: 'duck',
  cooldown_ms: 500,
  cooldown_scope: 'category',
};

test.each([
  [{}, {}],
  [{ mode: 'loud', bouncer_max: '0', cooldown_ms: 'soon' }, {}],
  [
    { bouncer_max: '25', cooldown_ms: '9000' },
    { bouncer_max: 10, cooldown_ms: 5000 },
  ],
  [
    { priority_default: '0', cooldown_ms: '0' },
    { priority_default: 0, cooldown_ms: 0 },
  ],
  [
    { mode: 'priority', priority_overlap: 'skip', cooldown_scope: 'same-sound' },
    { mode: 'priority', priority_overlap: 'skip', cooldown_scope: 'same-sound' },
  ],
])('the stored policy %j', (stored, expected) => {
  expect(parseSoundOverlapSettings(stored)).toEqual({ ...DEFAULTS, ...expected });
});
