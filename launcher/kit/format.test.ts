/*
 * Checks day parsing, list joining and number formatting against real `Intl` output, with language
 * and time zone put back after every test because both outlive one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { commaList, formatNumber, parseDay } from './format.ts';
import { initI18n } from './text.ts';

afterEach(() => {
  vi.unstubAllEnvs();
  initI18n('en');
});

test('a calendar day is that day where the streamer lives, and what is no date is 0', () => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  expect(parseDay(' 2026-03-01 ')).toBe(new Date(2026, 2, 1).getTime());
  expect(parseDay('2026-03-01T10:00:00Z')).toBe(Date.UTC(2026, 2, 1, 10));
  expect([parseDay('soon'), parseDay(''), parseDay(null)]).toEqual([0, 0, 0]);
});

test.each([
  ['en', 'Rose, Lion, …'],
  ['ja', 'Rose、Lion、…'],
] as const)('a list in "%s" reads "%s"', (locale, text) => {
  initI18n(locale);
  expect(commaList(['Rose', 'Lion', '…'])).toBe(text);
});

// The `replace` turns the grouping space, which may be a no-break one, into a plain one.
test('Portuguese numbers are written as in Portugal', () => {
  expect(formatNumber('pt', 12_345.5).replace(/\s/, ' ')).toBe('12 345,5');
});
