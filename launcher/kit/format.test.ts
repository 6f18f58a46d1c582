import { afterEach, expect, test, vi } from 'vitest';
import { parseDay } from './format.ts';

afterEach(() => vi.unstubAllEnvs());

test('a calendar day is that day where the streamer lives, and what is no date is 0', () => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  expect(parseDay(' 2026-03-01 ')).toBe(new Date(2026, 2, 1).getTime());
  expect(parseDay('2026-03-01T10:00:00Z')).toBe(Date.UTC(2026, 2, 1, 10));
  expect([parseDay('soon'), parseDay(''), parseDay(null)]).toEqual([0, 0, 0]);
});
