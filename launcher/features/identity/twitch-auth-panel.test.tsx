// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { TwitchAuthStatus } from '#shared/live/twitch-account.ts';
import { ok } from '#shared/result.ts';
import { TwitchAuthPanel } from './twitch-auth-panel.tsx';

// Runs after a failed test as well, so the fake clock can't leak into another one.
afterEach(() => vi.useRealTimers());

test('a denied sign-in is tried again, and the approval is noticed by itself', async () => {
  // The fake clock also moves along with real time, so the awaited queries can go on polling for
  // elements.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const code = { userCode: 'ABCD', verificationUri: 'https://approve.test' };
  // Read by the fake API at each call, so assigning to it plays a change on the service's side.
  let status: TwitchAuthStatus = { state: 'denied' };
  renderPage(<TwitchAuthPanel />, {
    api: {
      getTwitchAuthStatus: async () => ok({ status }),
      async startTwitchAuth() {
        status = { state: 'pending', ...code };
        return ok({ ...code, expiresIn: 600 });
      },
    },
  });
  fireEvent.click(await screen.findByText('Try again'));
  await screen.findByText('ABCD');
  expect(screen.queryByRole('alert')).toBeNull();

  // Nothing tells the panel of the approval; only the clock moves, so its own polling must find
  // it. The null login makes the panel fall back to the name 'Twitch'.
  status = { state: 'connected', login: null };
  await vi.advanceTimersByTimeAsync(2000);
  await screen.findByText('Connected as Twitch');
});
