/*
 * Checks that the sanitizers turn loose input into complete, bounded settings. Each row of the
 * table pairs an input with just the fields in which the result differs from the cards' defaults.
 */
import { expect, test } from 'vitest';
import { sanitizeLuckyPlayConfig } from './play-config.ts';
import { DEFAULT_LUCKY_STYLE, sanitizeLuckyStyle } from './style.ts';

// In the second row nothing survives: the accent starts with a space, and neither '2000' nor 0 is
// converted to the type that its field needs.
test.each<[unknown, object]>([
  [null, {}],
  [{ design: 'orbit', theme: 'toString', accent: ' #abcdef', holdMs: '2000', showOdds: 0, sound: [] }, {}],
  [
    { design: 'fan', accent: '#ABCDEF', holdMs: 1000.5 },
    { design: 'fan', accent: '#abcdef', holdMs: 1001 },
  ],
  [{ title: ` ${'🎲'.repeat(39)} more` }, { title: '🎲'.repeat(39) }],
  [
    { holdMs: 9000, sound: { volume: 1.5 } },
    { holdMs: 6000, sound: { enabled: true, volume: 1 } },
  ],
])('the cards’ style %j differs from the default by %j', (given, kept) => {
  // The title row tests the second trim: 39 dice and a space fill the 40 characters, and the space
  // at the cut has to go.
  expect(sanitizeLuckyStyle('cards', given)).toEqual({ ...DEFAULT_LUCKY_STYLE.cards, ...kept });
});

test('play rules are held to their bounds and their exact words', () => {
  const given = {
    maxQueue: 600,
    maxInstantBacklog: -3,
    gapMs: Number.NaN,
    overflow: 'DROP',
    fireOn: 'start',
  };
  expect(sanitizeLuckyPlayConfig(given)).toEqual({
    maxQueue: 500,
    maxInstantBacklog: 0,
    gapMs: 1500,
    overflow: 'instant',
    fireOn: 'start',
    fastMode: true,
  });
});
