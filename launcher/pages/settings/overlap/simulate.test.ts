/*
 * Pins down how the fixed burst plays out under each mode, and which gifts stand in for its slots.
 * The table runs simulateOverlap and compares one word for each slot, in landing order. The later
 * tests look at what those words leave out: end times, lanes, and the fallback gifts from
 * burstGifts.
 */
import { expect, test } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { parseSoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { burstGifts } from './burst-gifts.ts';
import { simulateOverlap } from './simulate.ts';

type Change = Partial<SoundOverlapSettings>;
/**
 * Starts from the parsed defaults, so a case names only what it changes.
 */
const simulate = (change: Change) => simulateOverlap({ ...parseSoundOverlapSettings({}), ...change });

// With "drop-new", slots 3 and 4 land while three sounds play and are skipped; by 6 s those three
// have ended, so slot 5 plays.
test.each<[Change, string]>([
  [{ mode: 'off' }, 'play play play play play play play'],
  [{ mode: 'bouncer' }, 'cut cut play play play play play'],
  [{ mode: 'bouncer', bouncer_overflow: 'drop-new' }, 'play play play skip skip play play'],
  [{ mode: 'bouncer', bouncer_max: 1 }, 'cut cut cut cut cut cut play'],
  [{ mode: 'bouncer', bouncer_max: 1, bouncer_overflow: 'drop-new' }, 'play skip skip skip skip play skip'],
  [{ mode: 'priority' }, 'duck duck duck duck play quiet play'],
  [{ mode: 'priority', priority_overlap: 'skip' }, 'duck duck duck duck play skip play'],
  // A start exactly at the end of the gap is outside it.
  [{ mode: 'cooldown', cooldown_ms: 800 }, 'play play play play skip play play'],
  [{ mode: 'cooldown', cooldown_ms: 1000 }, 'play skip play skip play play play'],
  [{ mode: 'cooldown', cooldown_ms: 5000 }, 'play skip skip skip skip play skip'],
  [
    { mode: 'cooldown', cooldown_ms: 5000, cooldown_scope: 'same-sound' },
    'play play play play play play play',
  ],
])('%j gives %s', (change, kinds) => {
  // A bar that is turned down keeps the kind "play", so the duck stretch has to be checked first
  // to tell the two apart.
  expect(
    simulate(change)
      .bars.map(({ kind, duck }) => (duck ? 'duck' : kind))
      .join(' '),
  ).toBe(kinds);
});

test('a stopped sound ends where the next begins, and the telling bars get the top lanes', () => {
  const { bars, lanes } = simulate({ mode: 'bouncer' });
  // Slot 3 lands at 2.5 as the fourth sound and stops slot 0; slot 4 does the same to slot 1 at
  // 2.9.
  expect(bars.slice(0, 2).map(({ end }) => end)).toEqual([2.5, 2.9]);
  // Slot 2 overlaps both cut bars and is pushed to the third lane. Slot 3 starts exactly where
  // slot 0 ends, so it can share the top one.
  expect([lanes, bars.filter(({ lane }) => lane === 2).map(({ slot }) => slot)]).toEqual([3, [2]]);
  // The big bar lands fifth but is placed first.
  expect(simulate({ mode: 'priority' }).bars[4]).toMatchObject({ big: true, lane: 0 });
});

test('a slot whose gift is missing takes the cheapest one left, the big slot the dearest', () => {
  const catalogue = Object.entries({ Lion: 29_999, rose: 1, 'Hand Heart': 100, Cap: 99, Star: 5 }).map(
    ([name, coinValue]) => partial<Gift>({ name, coinValue }),
  );
  // Slots are filled in order, so Lion is already used up by the third slot when the big one asks
  // for the dearest. With nothing left, a slot keeps its preferred name.
  expect(burstGifts(catalogue).map(({ name }) => name)).toEqual([
    'Star',
    'Cap',
    'Lion',
    'rose',
    'Galaxy',
    'GG',
    'Hand Heart',
  ]);
  const withoutGalaxy = [
    ...catalogue,
    ...['Doughnut', 'Finger Heart', 'Money Gun'].map((name) => partial<Gift>({ name })),
  ];
  // Now the first three slots find their own gifts, so Lion is still there for the big slot and
  // Star goes to the next.
  expect(burstGifts(withoutGalaxy).slice(4, 6)).toMatchObject([{ name: 'Lion' }, { name: 'Star' }]);
});
