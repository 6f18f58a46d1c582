/*
 * Checks which colour strings can be read.
 */
import { expect, test } from 'vitest';
import { glowAlpha, hexToRgba } from './colors.ts';

// The last three give black: short hex, a channel above 255, an alpha of "1.0".
test.each([
  [' #A1b2C3 ', '161, 178, 195'],
  ['RGB( 1, 2, 3 )', '1, 2, 3'],
  ['rgba(1,2,3,.5)', '1, 2, 3'],
  ['#abc', '0, 0, 0'],
  ['rgb(256, 9, 9)', '0, 0, 0'],
  ['rgba(1, 2, 3, 1.0)', '0, 0, 0'],
])('"%s" has the channels %s', (color, channels) => {
  expect(hexToRgba(color, 0.35)).toBe(`rgba(${channels}, 0.35)`);
});

// Without a trailing alpha, the default applies.
test.each([
  ['rgba(255, 215, 0, 0.5)', 0.5],
  ['rgba(255, 215, 0, 0)', 0],
  ['#ffd700', 0.45],
])('the glow %s has the alpha %d', (glow, alpha) => {
  expect(glowAlpha(glow)).toBe(alpha);
});
