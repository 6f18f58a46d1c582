/*
 * Checks that releases come from the local service only while loopback is trusted, and otherwise
 * from GitHub.
 */
import { afterEach, expect, test } from 'vitest';
import { trustLoopback } from '#shared/secure-address.ts';
import { outsideSources, setOutsideService } from './outside-sources.ts';

// The trust outlives a single test, so it is withdrawn after each one.
afterEach(() => trustLoopback(false));

test.each([
  ['the service itself', 'https://service.example', true, 'https://api.github.com'],
  ['a service on this machine', 'http://127.0.0.1:7300', true, 'http://127.0.0.1:7300/outside/releases'],
  ['one that a packaged build was given', 'http://127.0.0.1:7300', false, 'https://api.github.com'],
])('where releases come from with %s', (_, service, isTrusted, releases) => {
  trustLoopback(isTrusted);
  setOutsideService(service);
  expect(outsideSources().releases).toBe(releases);
});
