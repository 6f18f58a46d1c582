/*
 * Drives the crash recovery with an event emitter in place of a window and a virtual clock that
 * the tests advance by hand. The tests raise page events, let time pass where it matters, and then
 * read what was collected: the decoded reload hashes and the log lines.
 */
import { EventEmitter } from 'node:events';
import { expect, test } from 'vitest';
import type { AppWindow } from '#runtime/runtime.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { bindRendererCrashRecovery } from './renderer-recovery.ts';

function watchedPage() {
  const clock = virtualClock();
  const events = new EventEmitter();
  const reloads: { reason: string; exitCode: number | null; at: number }[] = [];
  const lines: string[] = [];
  const gone = (reason: string, exitCode = 5) => void events.emit('gone', { reason, exitCode });
  const window = {
    isOpen: () => true,
    // Ending the page raises its gone event at once, so the restart of a hanging page passes
    // through the same handler as a crash.
    endPage: () => gone('killed', 9),
    on(event: string, listener: () => void) {
      events.on(event, listener);
      return () => events.off(event, listener);
    },
  } as unknown as AppWindow;
  const unbind = bindRendererCrashRecovery(window, {
    clock,
    log: (_level, message) => void lines.push(message),
    // Undoes the encoding of the hash, so that tests can compare plain fields.
    reload: (hash) => void reloads.push(JSON.parse(decodeURIComponent(hash.replace('qs-crash=', '')))),
  });
  return { clock, events, gone, reloads, lines, unbind };
}

test('a crashed page comes back with the reason, but not a fourth time within a minute', async () => {
  const { clock, gone, reloads, lines } = watchedPage();
  const first = clock.now();
  // The crashes fall at 0, 20, 40 and 60 seconds. At 60 the first reload is exactly a minute old
  // and still counts, which makes three, so the fourth is refused.
  for (const reason of ['crashed', 'oom', 'killed', 'crashed']) {
    gone(reason);
    await clock.advance(20_000);
  }
  expect(reloads.map(({ reason }) => reason)).toEqual(['crashed', 'oom', 'killed']);
  expect(reloads[0]).toEqual({ reason: 'crashed', exitCode: 5, at: first });
  expect(lines.at(-1)).toBe('Main window renderer keeps crashing; not reloading again');

  // The first reload is more than a minute ago by now.
  gone('crashed');
  expect(reloads).toHaveLength(4);
});

test('a page that ended by itself is left alone', () => {
  const { gone, reloads, lines } = watchedPage();
  gone('clean-exit', 0);
  expect([reloads, lines]).toEqual([[], []]);
});

test('a hanging page gets 15 seconds, then it is ended and comes back', async () => {
  const { clock, events, reloads, lines } = watchedPage();
  events.emit('unresponsive');
  await clock.advance(14_000);
  // An answer after 14 seconds cancels the countdown; otherwise the next 15 seconds would end the
  // page.
  events.emit('responsive');
  await clock.advance(15_000);
  expect(lines).toEqual(['Main window unresponsive', 'Main window responsive again']);

  events.emit('unresponsive');
  await clock.advance(15_000);
  expect(reloads).toMatchObject([{ reason: 'unresponsive', exitCode: 9 }]);
});

test('nothing is left of it once the window has closed', async () => {
  const { clock, events, gone, reloads, unbind } = watchedPage();
  events.emit('unresponsive');
  unbind();
  gone('crashed');
  await clock.advance(15_000);
  expect(reloads).toEqual([]);
});
