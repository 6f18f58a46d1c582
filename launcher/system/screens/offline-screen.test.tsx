// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import { screenBridge } from './testing/screen-bridge.ts';

const api = screenBridge();
vi.stubGlobal('api', api);
const { QuietOfflineScreen } = await import('./offline-screen.tsx');

beforeEach(() => void vi.useFakeTimers());
afterEach(cleanup);

async function pass(seconds: number) {
  // Each second sets the timer of the next.
  for (let second = 0; second < seconds; second++) await act(() => vi.advanceTimersByTimeAsync(1000));
}
const countdown = () => Number(/again in (\d+) s/.exec(document.body.textContent)?.[1]);
const show = () => {
  const onRecovered = vi.fn();
  render(<QuietOfflineScreen cause="net" error={new Error('fetch failed')} onRecovered={onRecovered} />);
  return onRecovered;
};

test('asks less and less often, goes on where the last screen left off, and begins anew after a success', async () => {
  show();
  const waits = [countdown()];
  for (let tries = 0; tries < 4; tries++) {
    await pass(countdown());
    waits.push(countdown());
  }
  expect(waits).toEqual([5, 10, 20, 30, 30]);
  expect(api.getBanner).toHaveBeenCalledTimes(4);

  cleanup();
  const onRecovered = show();
  expect(countdown()).toBe(30);
  // A refusal is an answer, too.
  api.getBanner.mockResolvedValueOnce(fail('RATE_LIMITED', ''));
  await pass(30);
  expect(onRecovered).toHaveBeenCalledOnce();
  cleanup();
  show();
  expect(countdown()).toBe(5);
});

test('asks at once when the network is back, and never twice at a time', async () => {
  const onRecovered = show();
  let answer = (_: unknown) => {};
  api.getBanner.mockClear();
  api.getBanner.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await act(async () => void window.dispatchEvent(new Event('online')));
  expect(screen.getByRole('button', { name: 'Try now' })).toHaveProperty('disabled', true);
  await act(async () => void window.dispatchEvent(new Event('online')));
  await act(async () => answer(ok(null)));
  expect(api.getBanner).toHaveBeenCalledOnce();
  expect(onRecovered).toHaveBeenCalledOnce();
});

test.each([
  ['net', true, 'Your internet is working', 'Connected', 'Not responding'],
  ['net', false, 'Check your Wi-Fi', 'Not connected', 'Checked once you’re online'],
  ['server', false, 'Our servers aren’t answering', 'Not connected', 'Not responding'],
] as const)('cause "%s" with the PC online: %s', (cause, forceOnline, ...texts) => {
  render(
    <QuietOfflineScreen
      cause={cause}
      error="x"
      onRecovered={() => {}}
      forceOnline={forceOnline}
      frozenSeconds={3}
    />,
  );
  for (const text of texts) expect(document.body.textContent).toContain(text);
});
