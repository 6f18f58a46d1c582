import { expect, test } from 'vitest';
import { createDeepLinks } from './deep-links.ts';

const RESET = 'kelvori://any#access_token=a%2B1&refresh_token=r&type=recovery';

function links() {
  const pushed: unknown[] = [];
  const deepLinks = createDeepLinks({
    scheme: 'kelvori',
    focusWindow: () => {},
    push: (_channel, payload) => void pushed.push(payload),
  });
  return { deepLinks, pushed };
}

test('the link of the start waits for the page, and is followed once', () => {
  const { deepLinks, pushed } = links();
  expect(deepLinks.handleArguments(['kelvori.exe', '--flag', RESET])).toBe(true);
  expect(pushed).toEqual([]);
  deepLinks.setPageListens(true);
  deepLinks.setPageListens(false);
  deepLinks.setPageListens(true);
  expect(pushed).toEqual([{ accessToken: 'a+1', refreshToken: 'r' }]);
});

test.each([
  RESET.replace('recovery', 'signup'),
  RESET.replace('refresh_token=r', 'refresh_token='),
  RESET.replace('#', '?'),
  'kelvori://',
  'kelvori',
  '',
])('the link "%s" does nothing', (link) => {
  const { deepLinks, pushed } = links();
  deepLinks.setPageListens(true);
  deepLinks.handleDeepLink(link);
  expect(pushed).toEqual([]);
});
