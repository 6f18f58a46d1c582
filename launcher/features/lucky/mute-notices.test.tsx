// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pass } from '#launcher/data/saving/testing/held-writes.ts';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { MuteWheelDesktopState } from '#shared/mute-wheel/desktop-state.ts';
import { ok } from '#shared/result.ts';
import { MuteWheelNotices } from './mute-notices.ts';

/**
 * The success toast's whole title. Both end tests compare against it, so a change to the words in
 * mute-notices.ts must be made here too.
 */
const FINISHED = 'Mute timer finished — you can unmute';

/**
 * The stamp is read from the faked clock, so it moves with pass() and the watch can work out how
 * much of a mute should be left.
 */
const state = (muteRemainingMs: number, live = true) =>
  partial<MuteWheelDesktopState>({ live, muteRemainingMs, at: Date.now() });
const report = (...args: Parameters<typeof state>) => push('onMuteWheelState', state(...args));
const told = () => waitingToasts.get().map(({ title }) => title);

async function mount(remainingMs: number): Promise<void> {
  renderPage(<MuteWheelNotices />, { api: { getMuteWheelState: async () => ok(state(remainingMs)) } });
  await pass();
}

beforeEach(() => {
  vi.useFakeTimers();
  waitingToasts.set([]);
});
afterEach(() => vi.useRealTimers());

// Mounting with 0 gives the watch a state to compare with, as a first state alone tells nothing.
// Ten seconds after 30,000 ms, 20,000 are expected: 20,400 is within the 500 ms tolerance, while
// 59,001 is a new mute, rounded up to 60 seconds.
test('a mute and a longer one are told; a countdown that only runs is not', async () => {
  await mount(0);
  await report(30_000);
  await pass(10_000);
  await report(20_400);
  await report(59_001);
  expect(told()).toEqual(['Mute now — 30s', 'Mute now — 1:00']);
});

// The own check is due at 5250 ms. A push at 5100 comes first and cancels it; one at 5900 finds
// the mute already at zero.
test.each([
  ['before', 100],
  ['after', 900],
])(
  'the end is told once when the last push comes %s the own check, also after a reload',
  async (_, lateMs) => {
    await mount(5000);
    await pass(5000 + lateMs);
    await report(0);
    await pass(1000);
    expect(told()).toEqual([FINISHED]);
  },
);

// The check at 5250 ms tells the first end. The push that is no longer live cancels the second
// check, so 20 more seconds add nothing.
test('the end is told without any last push, but not when the stream ended first', async () => {
  await mount(5000);
  await pass(5250);
  await report(10_000);
  await report(0, false);
  await pass(20_000);
  expect(told()).toEqual([FINISHED, 'Mute now — 10s']);
});
