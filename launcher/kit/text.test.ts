/*
 * Checks lookup, plurals, gift names, developer warnings and language changes in `text.ts`. That
 * module keeps its language and the tables at module level, so the tests share them: each starts
 * from the same small tables and ends with English and empty ones.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { catalogLocales, giftLocales, locales } from './catalogs.ts';
import type { Locale } from './text.ts';
import { initI18n, setLocale, subscribe, t, tCatalog, tCount, tGift } from './text.ts';

/**
 * Only the plural of this pair has a figure, which makes `tCount` use the singular for exactly 1.
 */
const ONE = 'One viewer is waiting';
const MANY = '{count} viewers are waiting';

beforeEach(() => {
  locales.fr = {
    'Hello {name}': 'Salut {name}',
    [ONE]: 'Une personne attend',
    [MANY]: '{count} personnes attendent',
    '{count} gift': '{count} cadeau',
    '{count} gifts': '{count} cadeaux',
  };
  catalogLocales.fr = { 'Spawn crates': 'Faire tomber des caisses' };
  // The curly apostrophe and double space differ from the spelling looked up below, so a match
  // needs both sides normalized.
  giftLocales.ja = { 'Lion’s  Roar': '獅子の咆哮' };
});
afterEach(() => {
  // Turns the developer warnings off as well, since `dev` defaults to false.
  initI18n('en');
  // The keys are deleted one by one because `text.ts` holds these same table objects.
  for (const table of [locales, catalogLocales, giftLocales])
    for (const locale of Object.keys(table)) delete table[locale];
});

// A value goes in verbatim, even if it looks like a placeholder or a replacement pattern.
// "constructor" is inherited by plain objects, so only a table's own keys may count.
test.each<['Hello {name}' | 'Not translated' | 'constructor', Record<string, string> | undefined, string]>([
  ['Hello {name}', { name: '{count} $& {name}' }, 'Salut {count} $& {name}'],
  ['Hello {name}', { other: 'x' }, 'Salut {name}'],
  ['Hello {name}', undefined, 'Salut {name}'],
  ['Not translated', undefined, 'Not translated'],
  ['constructor', undefined, 'constructor'],
])('%s with %o reads "%s"', (key, params, text) => {
  initI18n('fr');
  expect(t(key, params)).toBe(text);
});

// With `{count}` in both texts the language's rule decides: 0 is plural in English and singular in
// French.
test.each<[Locale, number, '{count} gift' | typeof ONE, '{count} gifts' | typeof MANY, string]>([
  ['en', 0, '{count} gift', '{count} gifts', '0 gifts'],
  ['fr', 0, '{count} gift', '{count} gifts', '0 cadeau'],
  // 0 is singular in French, yet nobody is waiting.
  ['fr', 0, ONE, MANY, '0 personnes attendent'],
  ['fr', 1, ONE, MANY, 'Une personne attend'],
])('in %s a count of %i reads right', (locale, count, one, other, text) => {
  initI18n(locale);
  expect(tCount(count, one, other)).toBe(text);
});

test('commands and gifts have tables of their own, and gifts forgive their spelling', () => {
  initI18n('fr');
  expect(tCatalog('Spawn crates')).toBe('Faire tomber des caisses');
  expect(t('Spawn crates')).toBe('Spawn crates');
  initI18n('ja');
  expect(tGift(" LION'S roar")).toBe('獅子の咆哮');
  // An unknown gift keeps even its outer blanks: the normalized form serves only for comparing.
  expect(tGift(' Rose ')).toBe(' Rose ');
});

test('developers are warned of texts without a translation or a value', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  initI18n('fr', true);
  tCatalog('Heal');
  // The empty object matters: without params the text is returned before placeholders are checked.
  t('Hello {name}', {});
  expect(warn.mock.calls.flat()).toEqual([
    '[i18n] Missing fr catalog translation for "Heal"',
    '[i18n] Unreplaced placeholder in "Hello {name}": Salut {name}',
  ]);
  warn.mockRestore();
});

test('a listener hears of a new language, not of the same one', () => {
  const heard = vi.fn();
  const end = subscribe(heard);
  setLocale('fr');
  setLocale('fr');
  end();
  setLocale('de');
  expect(heard).toHaveBeenCalledOnce();
});
