// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { APP_STATUS_POLL_MS } from '#launcher/data/system.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { ModalDialog } from '#launcher/kit/layers/modal-dialog.tsx';
import { done, liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { AutoUpdateState } from '#shared/app/auto-update.ts';
import type { AppStatus } from '#shared/app/content.ts';
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import { fail, ok } from '#shared/result.ts';
import { AppStatusGate } from './app-status-gate.tsx';

/**
 * The default minimum equals the build that `getAppVersion` reports, so nothing is outdated until
 * a test asks for 2.0.0.
 */
const status = (active: boolean, minDesktopVersion = '1.0.0') =>
  ok(partial<AppStatus>({ maintenance: { active, message: 'Back at noon' }, minDesktopVersion }));
/**
 * `satisfies` checks the stubs against the API but keeps their mock types, so tests can still call
 * `mockImplementation` on them.
 */
const api = {
  getAppStatus: vi.fn<Api['getAppStatus']>(async () => status(false)),
  getAppVersion: async () => ({ version: '1.0.0', dev: false }),
  getLiveStatus: async () => ok(liveStatus()),
  getLiveStats: async () => ok(emptyLiveSessionStats()),
  getAutoUpdateStatus: async () => partial<AutoUpdateState>({ downloadedVersion: '2.0.0' }),
  checkForUpdates: async () => undefined,
  installUpdate: vi.fn<Api['installUpdate']>(async () => done),
} satisfies ApiStubs;

/**
 * The async variant lets promises settle between timers, and `act` applies the React updates that
 * follow from them.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
/**
 * Goes slightly past the interval, so that the next request has gone out and its answer is on the
 * screen.
 */
const poll = () => pass(APP_STATUS_POLL_MS + 10);
/**
 * A search by label also finds hidden elements, so the field can be examined while a gate covers
 * it.
 */
const field = () => screen.getByLabelText('Reply') as HTMLInputElement;

/**
 * A small application with the two things the gate has to respect: a field whose text lives only
 * in its DOM element, and a dialog that counts as an open layer.
 */
function Application() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <input aria-label="Reply" />
      <button type="button" onClick={() => setOpen(!isOpen)}>
        Editor
      </button>
      {isOpen && <ModalDialog firstFocus={() => null} />}
    </>
  );
}

/**
 * A mock, so that a test can count how often the gate renders what is behind it.
 */
const content = vi.fn(() => <Application />);

beforeEach(async () => {
  // Comes before the render, so that the polling timer is a fake one from the start.
  vi.useFakeTimers();
  // `clearAllMocks` forgets the calls but keeps the implementation, so without this line the
  // answer of one test would carry over to the next.
  api.getAppStatus.mockImplementation(async () => status(false));
  renderPage(<AppStatusGate>{content}</AppStatusGate>, { api });
  await pass(10);
});
afterEach(() => {
  vi.clearAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('maintenance puts the application away as it is, and gives it back by itself', async () => {
  fireEvent.change(field(), { target: { value: 'Half a sentence' } });
  api.getAppStatus.mockImplementation(async () => status(true));
  await poll();
  expect(screen.getByText('Back at noon')).toBeTruthy();
  // `Activity` hides its children with `display: none` and leaves them mounted.
  expect(field().style.display).toBe('none');

  // No answer is no all-clear.
  api.getAppStatus.mockImplementation(async () => fail('NETWORK_ERROR', ''));
  await poll();
  expect(screen.getByText('Back at noon')).toBeTruthy();
  api.getAppStatus.mockImplementation(async () => status(false));
  await poll();
  expect(screen.queryByText('Back at noon')).toBeNull();
  // React doesn't hold this text, so finding it again shows that the element itself was never
  // replaced.
  expect([field().value, field().style.display]).toEqual(['Half a sentence', '']);
});

test('maintenance in mid-stream says what becomes of the gifts', async () => {
  await push('onLiveStatus', liveStatus({ state: 'connected', gameId: 'a' }));
  api.getAppStatus.mockImplementation(async () => status(true));
  await poll();
  screen.getByText('Gifts keep firing while this page is down.');
  screen.getByText('Quitting ends your LIVE connection and stops gifts.');
  expect(screen.queryByText('Paused')).toBeNull();
  // The gate stays up meanwhile and gets the new state through its `live` prop.
  await push('onLiveStatus', liveStatus({ state: 'reconnecting', gameId: 'a' }));
  screen.getByText('Paused');
});

test('a running stream renders the application only when its state changes', async () => {
  const stats = { ...emptyLiveSessionStats(), startedAt: 1 };
  await push('onLiveStatus', liveStatus({ state: 'connected', gameId: 'a' }));
  await push('onLiveStats', stats);
  // Forgets the renders of the stream's start, so only those caused by the changed gift count
  // would be seen.
  content.mockClear();
  await push('onLiveStats', { ...stats, gifts: 7 });
  expect(content).not.toHaveBeenCalled();
});

test('an outdated build waits for the end of the stream and of what is being written, also behind a maintenance', async () => {
  const isAsked = () => screen.queryByText('Time for an update') !== null;
  // An answer takes effect with the next poll, so each call also moves the clock on by one
  // interval.
  const serve = async (answer: ReturnType<typeof status>) => {
    api.getAppStatus.mockImplementation(async () => answer);
    await poll();
  };
  await push('onLiveStatus', liveStatus({ state: 'connected' }));
  // The build is too old now, but the stream counts as busy and no gate comes up.
  await serve(status(false, '2.0.0'));
  expect(isAsked()).toBe(false);
  fireEvent.click(screen.getByText('Editor'));
  await serve(status(true));
  await push('onLiveStatus', liveStatus());
  // Behind the maintenance the dialog has given up its layer, so nothing looks busy at first. The
  // gate therefore opens once between the two: the dialog is back, counts again and holds the
  // update off until it is closed.
  await serve(status(false, '2.0.0'));
  expect(isAsked()).toBe(false);
  fireEvent.click(screen.getByText('Editor'));
  expect(isAsked()).toBe(true);
});

test('a text that is left unsent by a log-out is asked for before the restart', async () => {
  // No account is loaded here, so the draft doesn't count as busy and the update screen comes up
  // in spite of it.
  drafts.setReply('ticket-1', 'Half a sentence');
  api.getAppStatus.mockImplementation(async () => status(false, '2.0.0'));
  await poll();
  fireEvent.click(screen.getByText('Restart and update'));
  await pass(10);
  screen.getByText('“Half a sentence”');
  expect(api.installUpdate).not.toHaveBeenCalled();
  // The drafts outlive this test, and one left behind would put the same question before the
  // restart that the next test expects.
  drafts.setReply('ticket-1', '');
});

test.each([
  [false, 1],
  [true, 0],
])('Enter restarts an outdated build unless its window is in use (%s)', async (hasBeenActive, restarts) => {
  // Has to be in place before the gate comes up, because the update gate reads `hasBeenActive`
  // once, when it mounts.
  vi.stubGlobal('navigator', { ...navigator, userActivation: { hasBeenActive } });
  api.getAppStatus.mockImplementation(async () => status(false, '2.0.0'));
  await poll();
  fireEvent.keyDown(window, { key: 'Enter' });
  await pass(10);
  expect(api.installUpdate).toHaveBeenCalledTimes(restarts);
});
