// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t, tCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import { luckyCatalog } from '#shared/lucky/eligibility.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import {
  cleanLabel,
  createLuckyCommandEntry,
  entryDisplayLabel,
  quickStartEntries,
  sanitizeParams,
  withAdded,
} from './entries.ts';
import { profileWarnings, warningText } from './warnings.ts';

/**
 * The overrides are spread last, so a test can replace any default, `enabled` included. The id
 * follows from the code, so two different codes never share an id.
 */
const command = (code: string, more: Partial<GameCommand> = {}): GameCommand => ({
  id: `id-${code}`,
  gameId: 'game',
  code,
  enabled: true,
  ...more,
});
const RAIN = command('rain', { name: 'Rain' });
/**
 * Switched off yet still in the catalogue: it can be named but not drawn, and the tests below
 * depend on that difference.
 */
const RETIRED = command('retired', { name: 'Old trick', enabled: false });
const catalog = luckyCatalog('game', 'unity', [RAIN, RETIRED]);
const labelOf = (entry: LuckyEntry) => entryDisplayLabel(entry, catalog, tCatalog);

test('quick start takes the first harmless commands, with their default parameters', () => {
  const entries = quickStartEntries('cards', [
    command('a', { fields: '[{"name":"count","defaultValue":3},{"name":"who"}]' }),
    command('marked', { streamerSensitive: true }),
    command('wipe', { category: ' Reset ' }),
    RETIRED,
    ...[...'bcdefg'].map((code) => command(code, { fields: 'not JSON' })),
  ]);
  // The marked command, the one in the ' Reset ' category and the disabled one are dropped before
  // the cut, so they use up none of the six places: `a` comes first, then `b` to `f`, and `g` is
  // left over.
  expect(entries.map(({ commandCode }) => commandCode).join('')).toBe('abcdef');
  // The numeric default 3 becomes the string '3', and `who`, which has no default, gets no key at
  // all. The second entry is `b`, whose unreadable fields give an empty object instead of an
  // error.
  expect(entries.slice(0, 2).map(({ commandParams }) => commandParams)).toEqual([{ count: '3' }, {}]);
  expect(new Set(entries.map(({ id }) => id)).size).toBe(6);
});

test("texts keep to the service's bounds, and never end in half a character", () => {
  const many = Object.fromEntries(Array.from({ length: 25 }, (_, n) => [`p${n}`, 'x']));
  const clean = sanitizeParams({ ['n'.repeat(65)]: 'x', '': 'x', long: `a${'😀'.repeat(150)}`, ...many });
  // Names out of bounds are removed before the keys are counted, so they take no place: `long` and
  // p0 to p18 make 20, and p19 to p24 are cut.
  expect(Object.keys(clean)).toEqual(['long', ...Object.keys(many).slice(0, 19)]);
  // Each emoji takes two UTF-16 units, so 1 + 99 × 2 = 199 units stay. One unit more would be the
  // first half of the next emoji.
  expect(clean.long).toBe(`a${'😀'.repeat(99)}`);
  // A cut just behind the space that follows the 31 letters leaves that space at the end, which is
  // why the label is trimmed again after cutting.
  expect(cleanLabel(`  ${'a'.repeat(31)} tail`)).toBe('a'.repeat(31));
});

test('adding stops at the limit, and takes nothing from a list that is over it', () => {
  const three = [RAIN, RAIN, RAIN].map(createLuckyCommandEntry);
  // With three of four places taken, one of the three offered entries fits.
  expect(withAdded(three, three, 4)).toHaveLength(4);
  // Here 2 - 3 gives -1. Without the clamp to zero, `slice(0, -1)` would add two entries to a list
  // that is already over its limit.
  expect(withAdded(three, three, 2)).toEqual(three);
});

test('an entry is named by its label, its command (also one that is switched off), or its code', () => {
  const rain = createLuckyCommandEntry(RAIN);
  const entries = [
    { ...rain, label: 'Wet' },
    { ...rain, commandId: 'renumbered' },
    createLuckyCommandEntry(RETIRED),
    createLuckyCommandEntry(command('gone', { name: 'Gone' })),
  ];
  // 'Rain' is found by its code although the entry's id matches nothing. The last command was
  // never put in the catalogue, so its name 'Gone' is unknown here and the bare code is shown.
  expect(entries.map(labelOf)).toEqual(['Wet', 'Rain', 'Old trick', 'gone']);
});

/**
 * The label carries the weight, so a warning that names an entry shows which weight it speaks of.
 */
const weighted = (weights: number[]) =>
  weights.map((weight) => ({ ...createLuckyCommandEntry(RAIN), weight, label: `w${weight}` }));
const warningsOf = (entries: LuckyEntry[], design: LuckyDesign) =>
  profileWarnings({ entries, catalog, labelOf, style: { design, showOdds: false } });

// Several rows sit on either side of a threshold. On the reel 1 to 20 passes and 1 to 21 does not;
// on the classic design 2 of 60 (3.33%) passes and 2 of 62 (3.23%) does not.
test.each<[LuckyDesign, number[], string[]]>([
  ['classic', [], []],
  ['classic', [0, 0], ['noneEligible']],
  ['classic', [0, 5], ['always']],
  ['reel', [1, 20], []],
  ['reel', [1, 21], ['ratio']],
  ['classic', [2, 29, 29], []],
  ['classic', [2, 20, 40], ['smallSlices']],
  ['orbit', [2, 20, 40], []],
  ['orbit', [2, ...Array(12).fill(10)], ['smallSlices']],
  ['fan', [10, 10], []],
  ['fan', [10, 20], ['hiddenOdds']],
])('%s with the weights %j warns of %j', (design, weights, types) => {
  expect(warningsOf(weighted(weights), design).map(({ type }) => type)).toEqual(types);
});

test('an event that the game no longer has is told, and has no chance', () => {
  const entries = [createLuckyCommandEntry(RETIRED), ...weighted([5])];
  // The retired command resolves to nothing, so the entry with weight 5 is the sole candidate and
  // the second warning follows from the first. The order of the warnings is checked too.
  expect(warningsOf(entries, 'classic').map((warning) => warningText(warning, t))).toEqual([
    'Some events are no longer available in this game and are skipped.',
    'Always lands on w5',
  ]);
});
