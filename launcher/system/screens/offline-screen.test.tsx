// @vitest-environment happy-dom

import { act, cleanup, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { QuietOfflineScreen } from './offline-screen.tsx';
import { screenBridge } from './testing/screen-bridge.ts';

/**
 * The bridge is shared by the tests below, so its call counts carry over from one to the next
 * unless they are cleared.
 */
const api = screenBridge();

beforeEach(() => void vi.useFakeTimers());

/**
 * Goes in steps of one second, each in its own act, so that React can render and set the next
 * timer before time moves on.
 */
async function pass(seconds: number) {
  // Each second sets the timer of the next.
  for (let second = 0; second < seconds; second++) await act(() => vi.advanceTimersByTimeAsync(1000));
}
/**
 * Reads the seconds from the visible text. Without a countdown the result is NaN, which fails a
 * comparison with a number.
 */
const countdown = () => Number(/again in (\d+) s/.exec(document.body.textContent)?.[1]);
const show = () => {
  const onRecovered = vi.fn();
  renderPage(<QuietOfflineScreen cause="net" error={new Error('fetch failed')} onRecovered={onRecovered} />, {
    api,
  });
  return onRecovered;
};

test('asks less and less often, goes on where the last screen left off, and begins anew after a success', async () => {
  show();
  const waits = [countdown()];
  for (let tries = 0; tries < 4; tries++) {
    // Waits exactly as long as the screen promises: 5, 10, 20 and 30 seconds, with one failed
    // check at the end of each wait. That makes four calls and five readings.
    await pass(countdown());
    waits.push(countdown());
  }
  expect(waits).toEqual([5, 10, 20, 30, 30]);
  expect(api.getBanner).toHaveBeenCalledTimes(4);

  cleanup();
  const onRecovered = show();
  // The screen is new, but the four failures counted before it still hold, so it starts with the
  // longest wait instead of 5.
  expect(countdown()).toBe(30);
  // A refusal is an answer, too.
  api.getBanner.mockResolvedValueOnce(fail('RATE_LIMITED', ''));
  // The check at the end of this wait gets the refusal, which counts as recovery and sets the next
  // screen back to 5 seconds.
  await pass(30);
  expect(onRecovered).toHaveBeenCalledOnce();
  cleanup();
  show();
  expect(countdown()).toBe(5);
});

test('asks at once when the network is back, and never twice at a time', async () => {
  const onRecovered = show();
  // Holds the check open, so that the second online event arrives while the first check is still
  // running.
  const answer = deferred<IpcResult<null>>();
  // Drops the calls of the test before, or the count at the end would include them.
  api.getBanner.mockClear();
  api.getBanner.mockReturnValueOnce(answer.promise);
  await act(async () => void window.dispatchEvent(new Event('online')));
  expect(screen.getByRole('button', { name: 'Try now' })).toHaveProperty('disabled', true);
  await act(async () => void window.dispatchEvent(new Event('online')));
  await act(async () => answer.resolve(ok(null)));
  expect(api.getBanner).toHaveBeenCalledOnce();
  expect(onRecovered).toHaveBeenCalledOnce();
});

// Each row gives the cause, whether the PC is online, and then the texts for the lede, the
// internet row and the server row. In the last row the PC is offline too, yet the servers are
// still called not responding, because only the cause "net" can count as cut off.
test.each([
  ['net', true, 'Your internet is working', 'Connected', 'Not responding'],
  ['net', false, 'Check your Wi-Fi', 'Not connected', 'Checked once you’re online'],
  ['server', false, 'Our servers aren’t answering', 'Not connected', 'Not responding'],
] as const)('cause "%s" with the PC online: %s', (cause, forceOnline, ...texts) => {
  renderPage(
    <QuietOfflineScreen
      cause={cause}
      error="x"
      onRecovered={() => {}}
      forceOnline={forceOnline}
      frozenSeconds={3}
    />,
    { api },
  );
  for (const text of texts) expect(document.body.textContent).toContain(text);
});
