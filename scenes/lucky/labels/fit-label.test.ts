/*
 * Pins how labels come out of the fitters in boxes.ts and wheel-label.ts, from blank text to
 * scripts without a display font, and how the most crowded label decides the size of a deck's art.
 * The expected sizes follow from the geometry and the font's measured widths, so a change to
 * either can move them.
 */
import { expect, test } from 'vitest';
import { luckyFacesLayout } from '../parts/face-layout.ts';
import { fitCardLabel, fitCarouselLabel, fitOrbitLabel, fitPlateLabel } from './boxes.ts';
import type { LuckyLabelFit } from './fit-label.ts';
import type { WheelLabelFit } from './wheel-label.ts';
import { fitWheelLabel } from './wheel-label.ts';

const FONT = 'Lilita One';
const LONG = 'Reverse Controls For Thirty Seconds';
/**
 * Has no place to break, so the fitter has to split it itself.
 */
const WORD = 'a'.repeat(34);
const whole = { truncated: false };

// The invisible characters matter. A soft hyphen marks where a word was split, and of those
// already in the text only the one at the break is left. Ideographs are split with a zero-width
// space, which shows no hyphen. Combining marks stay with their letter: twenty pairs become nine
// and eleven. The 34 letters of the long word split into 24 + 10 when other words follow, and 25 +
// 9 in the shortened label. For slices, 11.9 hides the label and 12 still shows it.
test.each<[string, LuckyLabelFit, Partial<WheelLabelFit>]>([
  ['blanks', fitPlateLabel(' \t', FONT), { ...whole, hidden: true, lines: 0 }],
  [
    'a row',
    fitCarouselLabel('Spawn \t Zombies', false, FONT),
    { text: 'Spawn Zombies', fontPx: 52, lines: 1 },
  ],
  ['a row of two lines', fitCarouselLabel(LONG, true, FONT), { text: LONG, fontPx: 40, lines: 2 }],
  [
    'a word that is condensed',
    fitCardLabel('Thunderstorm', 'fan', FONT),
    { ...whole, text: 'Thunderstorm', fontPx: 32, lines: 1, squeeze: 0.875 },
  ],
  [
    'a word that is broken',
    fitCardLabel('In\u00adcom\u00adpre\u00adhen\u00adsi\u00adbil\u00adi\u00adties', 'spotlight', FONT),
    { ...whole, text: 'Incompre\u00adhensibilities', fontPx: 32, lines: 2 },
  ],
  [
    'a word that is broken and condensed',
    fitOrbitLabel('Überraschungsfeuerwerk', 12, FONT),
    { ...whole, text: 'Überraschun\u00adgsfeuerwerk', lines: 2, squeeze: 0.625 },
  ],
  [
    'combining marks',
    fitCardLabel('e\u0301'.repeat(20), 'spotlight', FONT),
    { text: `${'e\u0301'.repeat(9)}\u00ad${'e\u0301'.repeat(11)}` },
  ],
  ['ideographs', fitCardLabel('竜'.repeat(10), 'spotlight', FONT), { fontPx: 34, lines: 2 }],
  [
    'broken ideographs',
    fitCardLabel('竜'.repeat(10), 'tiles', FONT),
    { text: `${'竜'.repeat(5)}\u200b${'竜'.repeat(5)}`, lines: 2 },
  ],
  [
    'pictographs, which are wider than letters',
    fitCardLabel('🎉🎉 Party time 🎉', 'tiles', 'Bangers'),
    { ...whole, fontPx: 32, lines: 2 },
  ],
  ['a cut', fitCardLabel(LONG, 'tiles', 'Fredoka One'), { text: 'Reverse Controls For T…', truncated: true }],
  [
    'a broken word whose end shares its line',
    fitPlateLabel(`${WORD} and so on and on`, FONT),
    { ...whole, text: `${'a'.repeat(24)}\u00ad${'a'.repeat(10)} and so on and on`, lines: 2 },
  ],
  [
    'a broken and shortened word',
    fitPlateLabel(`${WORD} ${WORD} ${WORD}`, FONT),
    { text: `${'a'.repeat(25)}\u00ad${'a'.repeat(9)} ${'a'.repeat(15)}…`, fontPx: 56 },
  ],
  ['too thin a slice', fitWheelLabel('Tornado', 11.9, FONT), { hidden: true, truncated: true }],
  ['a thin slice', fitWheelLabel('Tornado', 12, FONT), { fontPx: 40, lines: 1 }],
  [
    'a slice of several lines',
    fitWheelLabel(LONG, 60, FONT),
    { ...whole, rows: ['Reverse Controls', 'For Thirty Seconds'] },
  ],
  [
    'a slice with a long word',
    fitWheelLabel('Überraschungsfeuerwerk', 45, FONT),
    { ...whole, lines: 1, squeeze: 0.75 },
  ],
  [
    'a thin slice with a long label',
    fitWheelLabel(LONG, 15, FONT),
    { rows: ['Reverse Controls For Thirt…'] },
  ],
  ['a wide font', fitWheelLabel('Strike a pose now', 20, 'Fredoka One'), { ...whole, fontPx: 32 }],
  ['a script that no display font has', fitWheelLabel('Переворот', 360, FONT), { ...whole, fontPx: 40 }],
])('fitting: %s', (_, fit, expected) => {
  // Compares only the properties a row names, so each row states just what it is about.
  expect(fit).toMatchObject(expected);
});

// The short "Fog" is in every deck, yet the longer label sets the result. Odds take room as well:
// on a tile, the long label leaves 72 px without them and no art at all with them.
test.each([
  ['spotlight', 'Heal', false, 112],
  ['spotlight', LONG, true, 93],
  ['tile', LONG, false, 72],
  ['tile', LONG, true, 0],
] as const)(
  'the most crowded face sets the art of a %s deck (%s, odds %s)',
  (variant, label, showOdds, focalPx) => {
    const items = ['Fog', label].map((text) => ({ label: text, oddsLabel: '5%' }));
    expect(luckyFacesLayout(items, { variant, showOdds, font: FONT }).focalPx).toBe(focalPx);
  },
);
