// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { screenBridge } from '../testing/screen-bridge.ts';
import { QuietPageBoundary } from './page-boundary.tsx';

/**
 * Its getBanner fails by default, so the service counts as unreachable until a test queues another
 * answer.
 */
const api = screenBridge();

beforeEach(() => {
  vi.useFakeTimers();
  // React logs errors that a boundary catches, and here they are thrown on purpose.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
// Call counts start at zero for each test. The second one relies on that when it expects no check
// at all.
afterEach(() => {
  vi.clearAllMocks();
});

/**
 * Read at each render of the page. Changing it has no effect until something draws the page again.
 */
let failure: unknown;
function Page({ name }: { name: string }) {
  if (failure) throw failure;
  return <p>{`The ${name} are here`}</p>;
}

/**
 * The bar stands outside the boundary, to show that a failing page leaves its surroundings alone.
 * The name is also the reset key, so another name means another page.
 */
const pageOf = (name: string) => (
  <>
    <nav>Top bar</nav>
    <QuietPageBoundary pageTitle={name} resetKey={name}>
      <Page name={name} />
    </QuietPageBoundary>
  </>
);
async function pass(seconds: number) {
  // Each second sets the timer of the next.
  for (let second = 0; second < seconds; second++) await act(() => vi.advanceTimersByTimeAsync(1000));
}

test('a page that only lacks the service opens by itself', async () => {
  failure = new IpcError('NETWORK_ERROR', 'fetch failed');
  renderPage(pageOf('sounds'), { api });
  screen.getByText('sounds needs a connection');
  screen.getByText('Top bar');
  expect(api.reportError.mock.lastCall?.[0].message).toBe('[page: sounds] NETWORK_ERROR — fetch failed');
  // One wait of ten seconds ends in one failed check, and the page stays replaced.
  await pass(10);
  expect(api.getBanner).toHaveBeenCalledOnce();
  // Cleared before the next check, because its success draws the page again at once and the page
  // would otherwise throw anew.
  failure = undefined;
  api.getBanner.mockResolvedValueOnce(ok(null));
  await pass(10);
  screen.getByText('The sounds are here');
});

test('a page with a fault of its own waits for the streamer', async () => {
  // The message speaks of a failed fetch, yet this error has to count as a fault of the page and
  // not as a lost connection.
  failure = new TypeError('Failed to fetch dynamically imported module: sounds.js');
  const { rerender } = renderPage(pageOf('sounds'), { api });
  screen.getByText('This page couldn’t open');
  // Six times the wait of a page that checks by itself, and still nothing may be asked.
  await pass(60);
  expect(api.getBanner).not.toHaveBeenCalled();
  failure = undefined;
  act(() => screen.getByRole('button', { name: 'Try again' }).click());
  screen.getByText('The sounds are here');

  failure = new Error('x');
  rerender(pageOf('sounds'));
  screen.getByText('Something went wrong');
  failure = undefined;
  // Nobody presses a button here: the changed reset key alone removes the error.
  rerender(pageOf('scares'));
  screen.getByText('The scares are here');
});
