// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import type { Readiness } from './readiness.ts';
import { luckyReadiness, relativeTime } from './readiness.ts';

/**
 * A fixed moment, passed in as `now`, keeps the expected words independent of the day the tests
 * run.
 */
const NOW = Date.UTC(2026, 0, 10);
const ago = (seconds: number) => new Date(NOW - seconds * 1000).toISOString();

// Halves show the rounding: 90 seconds ago is -1.5 minutes, which `Math.round` takes to -1. Text
// that isn't a date comes back unchanged.
test.each([
  ['soon', 'soon'],
  [ago(0), 'now'],
  [ago(90), '1 minute ago'],
  [ago(36 * 3600), 'yesterday'],
  [ago(60 * 3600), '2 days ago'],
])('%s reads "%s"', (iso, words) => expect(relativeTime(iso, 'en', NOW)).toBe(words));

test('everything that keeps plays from the stream is a warning', () => {
  // `live: {}` means live without a game id, and the missing `gameName` brings in "the live game".
  // `no_profile` together with `pausedUntil` selects the resting text.
  const facts: Readiness = {
    off: 'Verer Edive',
    live: {},
    profile: { gameName: undefined, ready: 0 },
    platform: 'kick',
    triggerCount: 0,
    source: { connected: false, lastSeenAt: ago(150) },
    queue: { configUnavailable: true, pausedReason: 'no_profile', pausedUntil: NOW + 1 },
    locale: 'en',
    now: NOW,
  };
  // Compares the whole list, so the order of the chips is tested too.
  expect(luckyReadiness(facts, t).map(({ tone, text }) => `${tone}: ${text}`)).toEqual([
    'warn: Verer Edive · Disabled',
    'warn: Live without a game (open a game page to use Vizar)',
    "warn: Vizar settings didn't load. Retrying…",
    'warn: No events ready for the live game',
    'warn: No triggers for Kick',
    'warn: OBS source: last seen 2 minutes ago',
    'warn: Paused: harsh events are resting',
  ]);
});
