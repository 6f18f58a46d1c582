/*
 * Checks that `fxClass` gives no class at zero or for "none", and otherwise alternates between a
 * and b with the count.
 */
import { expect, test } from 'vitest';
import { fxClass } from './card-effects.ts';

test('an effect changes its name with each event, so that it plays again', () => {
  const marks = [0, 1, 2, 3].map((times) => fxClass({ triggerEffect: 'glow' }, { rose: times }, 'rose'));
  expect(marks).toEqual([undefined, 'bv2-obs-fx-glow-a', 'bv2-obs-fx-glow-b', 'bv2-obs-fx-glow-a']);
  expect(fxClass({ triggerEffect: 'none' }, { rose: 1 }, 'rose')).toBeUndefined();
});
