/*
 * Runs the scare window against fake windows that record what they were sent and whether they are
 * shown, hidden or closed. Page events are raised by hand, so each test decides when a page counts
 * as loaded. Pictures are numbered from 1 in the order they are requested, and the tests use these
 * numbers to say which picture has ended.
 */
import { expect, test, vi } from 'vitest';
import type { AppWindow } from '#runtime/runtime.ts';
import type { JumpscareDisplayMode } from '#shared/app/scare-window.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { createScareWindow } from './scare-window.ts';
import type { TestWindow } from './testing/test-window.ts';
import { testWindows } from './testing/test-window.ts';

function setUp(stored: JumpscareDisplayMode = 'overlay') {
  const { opened: windows, openWindow } = testWindows();
  let mode = stored;
  const primaryDisplay = vi.fn(async () => ({
    x: 0,
    y: 0,
    width: 1536,
    height: 960,
    workArea: { x: 0, y: 0, width: 1536, height: 900 },
  }));
  const scares = createScareWindow({
    runtime: { openWindow, primaryDisplay },
    settings: {
      // Reads the variable at each call, so a window rebuilt after a change sees the new mode.
      getJumpscareDisplayMode: () => mode,
      async setJumpscareDisplayMode(next) {
        mode = next;
      },
    },
    mainWindow: () => ({}) as AppWindow,
    url: 'page',
    bridgeScript: 'script',
    log: () => {},
  });
  const answers = scares.hearBeside({ request: async () => {}, notice: () => {} });
  return {
    scares,
    windows,
    primaryDisplay,
    async show(mediaUrl: string) {
      scares.showJumpscare({ mediaUrl, mediaType: 'image' });
      await settled();
    },
    async load(index: number) {
      windows[index]?.emit('loaded', { status: 200 });
      await settled();
    },
    // The notice has to come from the very window object that is open; from another one it would
    // go to the wrapped handlers.
    sayOver: (index: number, id: number) =>
      answers.notice(windows[index]?.window as AppWindow, 'jumpscare:hide-overlay', [id]),
  };
}

test('the newest picture waits for the page; a late end hides no newer one', async () => {
  const { windows, show, load, sayOver } = setUp();
  await show('a');
  await show('b');
  expect(windows).toHaveLength(1);
  // Picture 1 was replaced while the page was loading, so the page receives only number 2.
  await load(0);
  expect(windows[0]).toMatchObject({
    options: { title: 'Kelvori Overlay' },
    state: 'shown',
    sent: [{ payload: { id: 2, mediaUrl: 'b' } }],
  });
  await show('c');
  // Picture 3 is up by now, so the end of number 2 is out of date and hides nothing.
  sayOver(0, 2);
  expect(windows[0]?.state).toBe('shown');
  sayOver(0, 3);
  expect(windows[0]?.state).toBe('hidden');
});

test('a combo asks for the screen once, and shows its last picture', async () => {
  const { scares, windows, primaryDisplay, show, load } = setUp();
  await show('a');
  await load(0);
  primaryDisplay.mockClear();
  // These calls and the one after them run without a pause, so they share one pending question
  // about the screen. When it is answered, only the newest number is still sent.
  for (let n = 0; n < 150; n++) scares.showJumpscare({ mediaUrl: `${n}`, mediaType: 'image' });
  await show('last');
  expect(primaryDisplay).toHaveBeenCalledOnce();
  expect(windows[0]?.sent.at(-1)).toMatchObject({ payload: { mediaUrl: 'last' } });
});

test.each<[string, (emit: TestWindow['emit']) => void]>([
  ['crashed', (emit) => emit('gone', { reason: 'crashed', exitCode: 1 })],
  ['could not be loaded', (emit) => emit('load-failed', { url: '', error: '' })],
  ['is missing', (emit) => emit('loaded', { status: 404 })],
])('after a page that %s the next picture gets a new window', async (_, fail) => {
  const { windows, show, load } = setUp();
  await show('a');
  if (windows[0]) fail(windows[0].emit);
  expect(windows[0]?.state).toBe('closed');
  await show('b');
  await load(1);
  // Picture a was dropped together with its window, so b is the only one sent.
  expect(windows[1]).toMatchObject({ state: 'shown', sent: [{ payload: { mediaUrl: 'b' } }] });
});

test('a window for the broadcasting program is there from the start, and changes with the mode', async () => {
  const { scares, windows, load, sayOver } = setUp('external');
  scares.createOverlayWindowAtStartup();
  await settled();
  await load(0);
  // No picture was requested yet, so 0 matches the newest number; the window stays up only because
  // the mode is external.
  sayOver(0, 0);
  expect(windows[0]).toMatchObject({ options: { title: 'Kelvori Jumpscare Window' }, state: 'shown' });
  await scares.setJumpscareDisplayMode('external');
  expect(windows).toHaveLength(1);
  await scares.setJumpscareDisplayMode('overlay');
  await settled();
  await load(1);
  expect(windows.map(({ options, state }) => [options.title, state])).toEqual([
    ['Kelvori Jumpscare Window', 'closed'],
    ['Kelvori Overlay', 'hidden'],
  ]);
});

test('no window opens while the application ends', async () => {
  const { scares, windows, show } = setUp();
  scares.prewarmOverlayWindow();
  // Comes before the queued prewarm runs; the picture requested next meets the same check.
  scares.markOverlayShutdown();
  await show('a');
  expect(windows).toEqual([]);
});
