/*
 * Checks how a landed spin becomes result text, and how far a one-line label shrinks.
 */
import { expect, test } from 'vitest';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import { fitFont, spinResult } from './labels.ts';
import { sampleSpin } from './testing/sample-spin.ts';

// A mute of 0 s counts as safe, and a segment's own label replaces the default text.
test.each([
  ['mute', 45, '', { kind: 'mute', big: '+45s', small: 'Muted' }],
  ['demute', 90, '', { kind: 'demute', big: '\u22121:30', small: '' }],
  ['mute', 0, '', { kind: 'safe', big: 'Safe', small: '' }],
  ['mute', 0, 'Lucky', { kind: 'safe', big: 'Lucky', small: '' }],
] as const)('a %s spin that lands on %i s, labelled "%s"', (action, seconds, label, wanted) => {
  const spin = sampleSpin(1, { action, segments: [{ label, seconds, weight: 1, color: '#000000' }] });
  expect(spinResult(spin, DEFAULT_MUTE_WHEEL_CONFIG.style)).toEqual(wanted);
});

// Twenty letters get 34 * 16 / 20 = 27.2 px; forty stop at the floor, 34 * 0.5 = 17.
test.each([
  ['', 34],
  ['x'.repeat(20), 27.2],
  ['x'.repeat(40), 17],
  ['静'.repeat(16), 19.72],
])('"%s" is set at %d px', (label, size) => {
  expect(fitFont(label, [34, 16])).toBeCloseTo(size);
});
