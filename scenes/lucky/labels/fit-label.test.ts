import { expect, test } from 'vitest';
import { luckyFacesLayout } from '../parts/face-layout.ts';
import { fitCardLabel, fitCarouselLabel, fitPlateLabel } from './boxes.ts';
import type { LuckyLabelFit } from './fit-label.ts';
import { fitWheelLabel, type WheelLabelFit } from './wheel-label.ts';

const LONG = 'Reverse Controls For Thirty Seconds';
const WORD = 'a'.repeat(34);

test.each<[string, LuckyLabelFit, Partial<WheelLabelFit>]>([
  ['blanks', fitPlateLabel(' \t'), { hidden: true, truncated: false, lines: 0 }],
  ['a row', fitCarouselLabel('Spawn \t Zombies', false), { text: 'Spawn Zombies', fontPx: 52, lines: 1 }],
  ['a row of two lines', fitCarouselLabel(LONG, true), { text: LONG, fontPx: 40, lines: 2 }],
  [
    'a long word',
    fitCardLabel('Thunderstorm', 'fan'),
    { text: 'Thunde\u200brstorm', fontPx: 32, lines: 2, truncated: false, wordShare: 0.75 },
  ],
  ['ideographs', fitCardLabel('竜'.repeat(10), 'spotlight'), { fontPx: 40, lines: 3 }],
  ['a low tile', fitCardLabel('Big Head Mode', 'tiles'), { fontPx: 34, lines: 2 }],
  [
    'a cut between words',
    fitCardLabel(LONG, 'spotlight'),
    { text: 'Reverse Controls For…', truncated: true },
  ],
  ['a cut within a word', fitCardLabel(LONG, 'topcard'), { text: 'Reverse Controls For Thirt…', fontPx: 40 }],
  [
    'a broken word whose end shares its line',
    fitCardLabel('Schwerkraftumkehr an', 'topcard'),
    { text: 'Schwerkraftumkehr an', lines: 2 },
  ],
  [
    'a broken and shortened word',
    fitPlateLabel(`${WORD} ${WORD} ${WORD}`),
    { text: `${'a'.repeat(18)}\u200b${'a'.repeat(16)}…`, fontPx: 56 },
  ],
  ['too thin a slice', fitWheelLabel('Tornado', 11.9), { hidden: true, truncated: true }],
  ['a thin slice', fitWheelLabel('Tornado', 12), { fontPx: 38, radiusStart: expect.closeTo(209, 0) }],
  ['a whole wheel', fitWheelLabel(LONG, 360), { text: 'Reverse Contr…', radiusStart: 96, truncated: true }],
])('fitting: %s', (_, fit, expected) => {
  expect(fit).toMatchObject(expected);
});

test.each([
  ['spotlight', 'Heal', false, 112],
  ['spotlight', LONG, true, 93],
  ['tile', LONG, false, 72],
  ['tile', LONG, true, 0],
] as const)(
  'the most crowded face sets the art of a %s deck (%s, odds %s)',
  (variant, label, showOdds, focalPx) => {
    const items = ['Fog', label].map((text) => ({ label: text, oddsLabel: '5%' }));
    expect(luckyFacesLayout(items, variant, showOdds).focalPx).toBe(focalPx);
  },
);
