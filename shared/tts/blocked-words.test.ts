import { expect, test } from 'vitest';
import { compileBlockedWords, findBlockedWord, parseBlockedWords } from './blocked-words.ts';

test('a list keeps each word once, in normal form, and no more than it may hold', () => {
  expect(parseBlockedWords(' Foo, foo,, ＢＡＲ\r\nbar, bad \t Word')).toEqual(['foo', 'bar', 'bad word']);
  expect(parseBlockedWords('馬鹿、阿呆，死ね')).toEqual(['馬鹿', '阿呆', '死ね']);
  expect(parseBlockedWords('x'.repeat(70))).toEqual(['x'.repeat(60)]);
  expect(parseBlockedWords(Array.from({ length: 250 }, (_, n) => `w${n}`).join())).toHaveLength(200);
});

test.each([
  ['you ass!', 'ass'],
  ['_ass', 'ass'],
  ['class, assist and ass1', null],
  ['such a BAD   WORD', 'bad   word'],
  ['badword', null],
  ['b\u00adad\u2060 wo\u200brd', 'bad word'],
  ['👩\u200d🚀 lands', '👩🚀'],
  ['ｂａｄ word', 'bad word'],
  ['New York rocks', 'new york'],
  ['c++ is fine', 'c++'],
  // Scripts that put no space between words.
  ['お前は馬鹿だな', '馬鹿'],
  ['这是笨蛋吗', '笨蛋'],
  ['คนบ้ามาก', 'บ้า'],
  ['nothing to see', null],
])('%s: %s', (text, found) => {
  const words = ['ass', 'bad word', 'new', 'new york', 'c++', '馬鹿', '笨蛋', 'บ้า', '👩\u200d🚀'];
  expect(findBlockedWord(text, compileBlockedWords(words))).toBe(found);
});

test.each([
  ['SCHEISSE', 'scheisse'],
  ['so ein Scheiß', null],
  ['s\u0336c\u0336h\u0336e\u0336i\u0336ß\u0336e\u0336', 'scheisse'],
  ['cabron', 'cabron'],
  ['CABRÓN', 'cabrón'],
  ['c\u0332a\u0332b\u0332r\u0332o\u0332\u0301n\u0332', 'cabrón'],
  ['hijo-de...puta', 'hijo-de...puta'],
  ['hijo_de_puta', 'hijo_de_puta'],
  ['hijodeputa', null],
  ['feliz año', null],
  ['feliz an\u0303o', null],
  ['el ano', 'ano'],
  ['כֶּלֶב', 'כלב'],
  ['كَلْب', 'كلب'],
  ['كـــلب', 'كلب'],
  ['かき', null],
  ['너는 바보야', '바보'],
  ['개발 중', null],
])('however viewers spell it, %s: %s', (text, found) => {
  const words = ['scheiße', 'cabrón', 'hijo de puta', 'ano', 'כלב', 'كلب', 'がき', '바보', '개'];
  expect(findBlockedWord(text, compileBlockedWords(words))).toBe(found);
});

test('an empty list blocks nothing', () => {
  expect(findBlockedWord('anything', compileBlockedWords([]))).toBeNull();
});
