import { expect, test } from 'vitest';
import { LETTERLIKE_MAP, LOOKALIKE_MAP } from './lookalikes.ts';
import { normalizeNickname } from './normalize-nickname.ts';

const points = (...codePoints: number[]) => String.fromCodePoint(...codePoints);

test('no letter is lost from the tables', () => {
  expect([LETTERLIKE_MAP.size, LOOKALIKE_MAP.size]).toEqual([40, 438]);
});

test.each([
  ['script letters', points(0x1d4d9, 0x1d4ea, 0x1d4f7, 0x1d4ee), 'Jane'],
  ['a style with a letter from elsewhere', points(0x210c, 0x1d522, 0x1d529, 0x1d529, 0x1d52c), 'Hello'],
  ['the last styles of letters and digits', points(0x1d6a3, 0x1d7ce, 0x1d7d8, 0x1d7ff), 'z009'],
  ['enclosed capitals', points(0x1f130, 0x1f169, 0x1f170), 'AZA'],
  ['full width and ligatures', 'ＡＢＣ ﬁ ９', 'ABC fi 9'],
  ['accents', 'José', 'Jose'],
  ['accents on letters of other scripts', 'Άννα', 'Avva'],
  ['letters of other scripts', 'Αnn А З', 'Ann A 3'],
  ['a letter without a likeness', 'Straße', 'Stra□e'],
  ['ornaments', `★${points(0xa9c1)}Ann${points(0xa9c2)}★ →‼!`, 'Ann !'],
  ['ornaments that serve as letters', 'R☯ck▲†', 'ROckAt'],
  ['emoji of several parts', 'Ann 👩🏽‍🚀 1️⃣ 🇳🇱 🏴󠁧󠁢󠁳󠁣󠁴󠁿 ❤️', 'Ann'],
  ['nothing but ornaments', '★ ☆ 🎉', ''],
  ['a Korean name', '민수', '민수'],
  ['strokes that serve as Latin letters', '乃乇', 'BE'],
  ['the same strokes in a Chinese name', '乃乇田中', '乃乇田中'],
  ['a Chinese name among decorated letters', `田中。${points(0x1d4d0)}é`, '田中Ae'],
  ['white space', ' Ann \t  Lee ', 'Ann Lee'],
])('%s', (_, name, plain) => {
  expect(normalizeNickname(name)).toBe(plain);
});

test.each([
  ['Ann 😀 ❤️', { stripEmoji: false }, 'Ann 😀'],
  ['𝓐nn 😀', { normalize: false }, '𝓐nn'],
  [' 𝓐nn  😀', { normalize: false, stripEmoji: false }, '𝓐nn 😀'],
  ['민수 Kim', { keepCjk: false }, '□□ Kim'],
])('%s with %o', (name, options, plain) => {
  expect(normalizeNickname(name, options)).toBe(plain);
});
