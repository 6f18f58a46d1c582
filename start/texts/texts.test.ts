/*
 * Exercises the path of a text from source code to a language's catalog: calls are scanned for
 * keys, translations are held against rules, lines are merged into a language, and a catalog is
 * printed. Two small builders supply the keys and languages, so a case spells out only what
 * matters to it. Many translations are fillers such as "xx" or "あ", because the cases turn on
 * marks, digits, blanks and placeholders, not on meaning.
 */
import { expect, test } from 'vitest';
import { faultsOf } from './check.ts';
import type { Key, Kind } from './keys.ts';
import type { Code, Language } from './language.ts';
import { catalogText } from './language.ts';
import { mergeLines } from './merge.ts';
import { brokenRules } from './rules.ts';
import { scanSource } from './scan.ts';

/**
 * The id drops all but ASCII letters, digits and underscores, so "Hi {name}" gets "Hiname", the
 * form the merge lines below begin with. `rest` is spread last and can override any default.
 */
const key = (text: string, rest?: Partial<Key>): Key => ({
  kind: 'interface',
  text,
  id: text.replace(/\W/g, ''),
  batch: 'kit',
  places: [],
  standsAlone: true,
  ...rest,
});
/**
 * Each call builds new maps and a new `kept`, which matters because a merge changes the language
 * it is given.
 */
const language = (code: Code, values: Record<string, string> = {}): Language => ({
  code,
  terms: { glossary: { interface: { Gift: 'xx' } }, words: {}, kept: {} },
  values: { interface: new Map(Object.entries(values)), content: new Map(), gifts: new Map() },
});

test('keys are found in every kind of call, and what would hide one is named', () => {
  const { uses, indirect, problems } = scanSource(
    'page.tsx',
    [
      "const A = [textKey('Table'), t(`Plain`), words.t(on ? 'On' : 'Off'), translate(locale, 'Second')];",
      "const B = <p>{tCount(n, '{count} gift', '{count} gifts')} {t(row.label)}</p>;",
      "canvas.translate(1, 'no text'); tCatalog('Content');",
      ['t(`Hello $', '{name}`);'].join(''),
      'const say = useT(); const label = (lookup: Translate) => 1;',
    ].join('\n'),
  );
  expect(uses.map(({ text }) => text)).toEqual([
    'Table',
    'Plain',
    'On',
    'Off',
    'Second',
    '{count} gift',
    '{count} gifts',
  ]);
  // Second from the end is the singular, which names its plural text as partner.
  expect(uses.at(-2)).toMatchObject({ line: 2, plural: { form: 'one', partner: '{count} gifts' } });
  expect(indirect).toEqual([{ line: 2, code: 'row.label' }]);
  expect(problems.map(({ line }) => line)).toEqual([4, 5, 5]);
});

// A row's faulty text must break its one rule only, and its sound text none. Some sound texts mark
// a rule's limit: French wants a blank before "?" but not inside "12:30", and Spanish wants "¡"
// for the sentence but not for "!spin".
test.each<[Code, Kind, key: string, faulty: string, rule: string, sound: string]>([
  ['de', 'interface', 'Hi {name}', 'xx', 'placeholders', '{name} xx'],
  ['de', 'interface', '**{a}** {b}', '{a} **{b}**', 'bold placeholder', '{b} **{a}**'],
  ['de', 'interface', '**a** b', '**x y', 'bold runs', 'x **y**'],
  ['de', 'interface', 'aa · bb', 'xx, yy', '" · "', 'xx · yy'],
  ['de', 'interface', 'Up to 1,500', 'xx 150', 'digits', 'xx 1.500'],
  ['de', 'interface', 'Go LIVE', 'xx live', '"LIVE"', 'LIVE-xx'],
  ['de', 'interface', 'Tried: ', 'xx:', 'blank at an end', 'xx: '],
  ['de', 'interface', '5 ms', '5\u00a0xx', 'special blank', '5 xx'],
  ['de', 'interface', 'Cafe', 'Cafe\u0301', 'NFC', 'Café'],
  ['de', 'interface', 'Save it', 'Save it', 'kept texts', 'xx'],
  ['de', 'interface', 'Gift', 'yy', 'glossary', 'xx'],
  ['de', 'content', 'It rains.', 'xx', 'final mark', 'xx.'],
  ['de', 'content', 'Speed', 'xxxxxx.', 'final mark', 'xxxxxx max.'],
  ['fr', 'interface', 'Why?', 'xx?', 'blank before', 'xx 12:30 ?'],
  ['fr', 'content', '50% more', '50% xx', 'blank before', '50 % xx'],
  ['es', 'interface', 'Type !spin now!', 'xx !spin yy!', '"¡"', '¡xx !spin yy!'],
  ['es', 'content', '0.5 more', '0,5 xx', 'numbers', '0.5 xx'],
  ['it', 'interface', "It's on", 'x’y', 'U+2019', "x'y"],
  ['pt', 'interface', 'Adding...', 'xx…', '"..."', 'xx...'],
  ['ro', 'interface', 'And', 'şi', 'cedillas', 'și'],
  ['ja', 'interface', 'Settings', 'Setting', 'kept texts', 'ああ'],
  ['ja', 'content', 'Run!', 'ああ!', 'full-width mark', 'ああ！'],
  ['ko', 'interface', 'Add {name}', '{name}을 가나', 'particle', '{name}을(를) 가나'],
])('%s %s "%s": "%s" breaks the rule on %s', (code, kind, text, faulty, rule, sound) => {
  // Comparing with a list of one also fails when a second rule is broken.
  expect(brokenRules(key(text, { kind }), faulty, language(code))).toEqual([expect.stringContaining(rule)]);
  expect(brokenRules(key(text, { kind }), sound, language(code))).toEqual([]);
});

test('a missing and a stale key are named with their language', () => {
  expect(faultsOf([key('New')], language('de', { Old: 'xx' }))).toEqual([
    'de interface "New": is missing',
    'de interface "Old": is no longer used',
  ]);
});

// "Hiname い" lacks {name}, so "{name}あ" stays. Replaced values keep their place in the map, which
// puts the new "Webhook" last.
test('a merge takes the good lines, keeps what a refused one would replace, and notes what stays English', () => {
  const one = key('a gift', { standsAlone: false, plural: { form: 'one', partner: 'gifts' } });
  const japanese = language('ja', { 'Hi {name}': '{name}あ', 'a gift': 'あ', gifts: 'あ' });
  const keys = [key('Hi {name}'), key('Webhook'), one, key('gifts')];
  const { refused } = mergeLines(
    keys,
    japanese,
    'Hiname い\nWebhook! Webhook\nagift い\ngifts い\nnobody い',
  );
  expect(refused).toEqual([expect.stringContaining('no key'), expect.stringContaining('placeholders')]);
  expect([...japanese.values.interface.values()]).toEqual(['{name}あ', 'い', 'い', 'Webhook']);
  expect(japanese.terms.kept).toEqual({ interface: ['Webhook'] });
  // Here the singular changes alone while "gifts" still holds "い" from the first merge; there both
  // changed together and were taken.
  expect(mergeLines(keys, japanese, 'agift う').refused).toEqual([
    expect.stringContaining('value of "gifts"'),
  ]);
});

// "+1" doesn't count as a whole number, so it sorts by its first character. After the first name,
// a match starts at the closing quote of the value before, hence the second to last piece is the
// name.
test('a catalog has its whole numbers first, then the order of code units', () => {
  const text = catalogText(new Map(['b', '10', 'Z', '2', '+1'].map((name) => [name, 'x'])));
  expect(text.match(/"[^x]+?"(?=:)/g)?.map((name) => name.split('"').at(-2))).toEqual([
    '2',
    '10',
    '+1',
    'Z',
    'b',
  ]);
});
