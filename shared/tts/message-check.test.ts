import { expect, test } from 'vitest';
import type { MessageRules } from './message-check.ts';
import { checkMessage } from './message-check.ts';
import { INITIAL_TTS_SETTINGS } from './settings.ts';

const check = (message: string, rules: Partial<MessageRules> = {}) => {
  const result = checkMessage(message, { ...INITIAL_TTS_SETTINGS, ...rules });
  return result.kind === 'fail' ? result.failure.reason : result.kind === 'pass' ? [result.spoken] : 'empty';
};

test('what a viewer writes is read without the prefix and the blanks around it', () => {
  const rules = { requirePrefix: true };
  expect(check(' hello ')).toEqual(['hello']);
  expect(check('!hello', rules)).toEqual(['hello']);
  expect(check('!  Hello there', rules)).toEqual(['Hello there']);
  expect(check('！hello', rules)).toEqual(['hello']);
  expect(check('hello', rules)).toBe('no-prefix');
  expect(check('! ', rules)).toBe('empty-after-prefix');
  expect(check(' \n ', rules)).toBe('empty');
});

test('the length counts after the prefix was taken off, and ends where the speech service ends', () => {
  const prefixed = { requirePrefix: true, maxCommentLength: 5 };
  expect(check('!hello', prefixed)).toEqual(['hello']);
  expect(check('!hello.', prefixed)).toBe('too-long');
  expect(check('h')).toBe('too-short');
  expect(check('h', { minMessageLength: 0 })).toEqual(['h']);
  expect(check('a b '.repeat(100), { maxCommentLength: 5000 })).toHaveLength(1);
  expect(check('a b '.repeat(101), { maxCommentLength: 5000 })).toBe('too-long');
});

test.each([
  ['nooooo', 'letter-spam'],
  ['noooo', ['noooo']],
  ['aaaaA', ['aaaaA']],
  ['😀😀😀😀😀', ['😀😀😀😀😀']],
  ['hi @mira', 'mention'],
  ['hi @ mira', 'mention'],
  ['hi @\u200bmira', 'mention'],
  ['hi ＠ミラ', 'mention'],
  ['hi @', ['hi @']],
  ['hi @  mira', ['hi @  mira']],
])('%s: %j', (message, expected) => {
  expect(check(message, { blockLetterSpam: true, blockMentions: true })).toEqual(expected);
});
