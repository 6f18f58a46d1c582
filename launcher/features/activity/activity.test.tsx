// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { forgetAccountData } from '#launcher/data/query-client.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { liveStatus } from '#launcher/testing/fixtures.ts';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { activity, useActivityCollector } from './collector.ts';
import { LiveActivityPanel } from './live-activity-panel.tsx';

const timeFormat = new Intl.DateTimeFormat('en');
const arrive = (label: string, coalesceKey?: string) =>
  push('onLiveEventLog', { trigger: 'gift', label, timestamp: 1, coalesceKey });
const pause = () => act(() => vi.advanceTimersByTimeAsync(500));
async function send(label: string, coalesceKey?: string) {
  await arrive(label, coalesceKey);
  await pause();
}
const labels = () => activity.get().map(({ label }) => label);
const live = (gameId: string | undefined) => liveStatus({ state: 'connected', gameId });

const shell = vi.fn();
const hidden = vi.fn(() => null);

function Shell() {
  useActivityCollector();
  shell();
  return (
    <>
      <LiveActivityPanel visible timeFormat={timeFormat} />
      <LiveActivityPanel visible={false} timeFormat={timeFormat} view={hidden} />
    </>
  );
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  accountForgotten.emit();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a lone entry shows at once, and a burst after it in one go', async () => {
  renderPage(<Shell />);
  for (const label of ['first', 'second', 'third']) await arrive(label);
  expect(document.querySelectorAll('li')).toHaveLength(1);
  await pause();
  expect(document.querySelectorAll('li')).toHaveLength(3);
});

test('beside a game a lone entry shows at once, too, and others once a second', async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  renderPage(<Shell />);
  for (const label of ['first', 'second', 'third']) await arrive(label);
  const shown = [document.querySelectorAll('li').length];
  for (let half = 0; half < 2; half++) {
    await pause();
    shown.push(document.querySelectorAll('li').length);
  }
  expect(shown).toEqual([1, 1, 3]);
});

test('a streak is one row that moves to the top, and the other rows keep their elements', async () => {
  renderPage(<Shell />);
  await send('Rose x1', 'streak');
  await send('follow');
  const [follow, streak] = document.querySelectorAll('li');
  await send('share');
  await send('Rose x5', 'streak');
  expect(labels()).toEqual(['Rose x5', 'share', 'follow']);
  const rows = document.querySelectorAll('li');
  expect(rows[0]).toBe(streak);
  expect(rows[2]).toBe(follow);
});

test('what arrived before a command failed knows of it, and so does a streak that goes on', async () => {
  renderPage(<Shell />);
  await send('Rose x1', 'streak');
  await send('Mod rejected gulls: No player', 'failed:gulls');
  await send('Rose x2', 'streak');
  await send('late');
  expect(activity.get().map(({ failures }) => failures?.has('gulls') ?? false)).toEqual([false, true, false]);
});

test('a busy stream keeps 50 entries, shows 20, and renders neither the shell nor a hidden panel', async () => {
  renderPage(<Shell />);
  shell.mockClear();
  hidden.mockClear();
  for (let count = 1; count <= 60; count++) await send(`gift ${count}`);
  expect([labels().length, labels()[0], document.querySelectorAll('li').length]).toEqual([50, 'gift 60', 20]);
  expect(shell).not.toHaveBeenCalled();
  expect(hidden).not.toHaveBeenCalled();
});

test.each([
  ['the end of the session', live('a'), liveStatus({ state: 'disconnected' }), []],
  ['a game switch', live('a'), live('b'), []],
  ['a reconnect', live('a'), liveStatus({ state: 'reconnecting', gameId: 'a' }), ['early']],
  ['the first pick of a game', live(undefined), live('b'), ['early']],
])('what is left after %s', async (_, before, after, left) => {
  renderPage(<Shell />);
  await push('onLiveStatus', before);
  await send('early');
  await push('onLiveStatus', after);
  await send('late');
  expect(labels()).toEqual(['late', ...left]);
  expect(activity.get()[0]?.routedGameId).toBe(after.gameId ?? null);
});

test.each([
  ['connected', ['Rose']],
  ['disconnected', []],
] as const)('after an expired sign-in the feed goes on while the session does: %s', async (state, kept) => {
  const { unmount } = renderPage(<Shell />);
  await push('onLiveStatus', live('a'));
  await send('Rose');
  unmount();
  forgetAccountData('expiry');
  renderPage(<Shell />, { api: { getLiveStatus: async () => ok(liveStatus({ state, gameId: 'a' })) } });
  await pause();
  expect(labels()).toEqual(kept);
});
