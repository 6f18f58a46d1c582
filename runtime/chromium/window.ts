/*
 * Opens a page and ties to it all that makes it a window: frame, health watch, load reports,
 * marks, fence and bridge. They report into one set of events, and a few flags here hold what the
 * methods need to know between calls. Listeners, fence and bridge must be in place before the
 * first load, which therefore comes last. A closed page or a lost browser ends the window, once.
 */
import type { Page, Protocol } from 'puppeteer-core';
import type { Clock } from '#shared/clock.ts';
import { homeOf } from '../address.ts';
import { LEAVE_LIMIT_MS } from '../app-window.ts';
import { createEvents } from '../events.ts';
import type { AppWindow, WindowAnswers, WindowEvents, WindowOptions } from '../runtime.ts';
import type { Browser } from './browser.ts';
import { windowFrame } from './frame.ts';
import { watchHealth } from './page-health.ts';
import { hostBridge } from './page-host.ts';
import { watchLoading } from './page-loading.ts';
import { markPage } from './page-marks.ts';
import type { Fences } from './requests.ts';

export interface WindowHost {
  browser: Browser;
  fences: Fences;
  clock: Clock;
  /** The built bridge that the options name. */
  script: string | null;
  /**
   * Asked anew for each message, so the answers may come later than the window. Until then
   * requests fail and notices are lost.
   */
  answers: () => WindowAnswers | null;
  /** Runs before a page loads. */
  allowPermissions(url: string, window: AppWindow): Promise<void>;
  onFocus(window: AppWindow): void;
}

const DARK = '#0c0d0f';

/**
 * Takes "#rrggbb" and reads the pairs at 1, 3 and 5: "#0c0d0f" gives 12, 13 and 15.
 */
function toRgba(color: string): Protocol.DOM.RGBA {
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  return { r, g, b };
}

/**
 * One of the application's windows, in a browser. Title-bar colours, least sizes, transparency and staying on top are
 * beyond a browser: overlays come as ordinary windows.
 */
export async function openAppWindow(
  options: WindowOptions,
  host: WindowHost,
): Promise<{ window: AppWindow; page: Page }> {
  const { browser, fences, clock, script, answers } = host;
  const page = await browser.openPage();
  const session = await page.createCDPSession();
  const { targetInfo } = await session.send('Target.getTargetInfo');
  // Fences and crash reports know the page by this id.
  const id = targetInfo.targetId;
  const frame = await windowFrame(session);
  const events = createEvents<WindowEvents>();
  let isOpen = true;
  // The address last given to `load`, not where the page has gone by itself since.
  let address = options.url;
  // True from a crash until the next load.
  let isGone = false;
  let push: ((channel: string, payload: unknown) => void) | null = null;

  let isLoading = false;
  events.on('loading', () => {
    isLoading = true;
  });
  // Each way a load can end must be here: while the flag stands, the health watch asks nothing,
  // and a page that hangs would go unnoticed.
  for (const event of ['loaded', 'load-failed', 'load-dropped', 'gone'] as const) {
    events.on(event, () => {
      isLoading = false;
    });
  }
  const health = watchHealth(
    {
      session,
      isLoading: () => isLoading,
      unresponsive: () => events.emit('unresponsive', undefined),
      responsive: () => events.emit('responsive', undefined),
    },
    clock,
  );

  const window: AppWindow = {
    isOpen: () => isOpen,
    send(channel, payload) {
      // Nothing is kept for later: without a bridge, or after the end, a push is dropped.
      if (isOpen) push?.(channel, payload);
    },
    async load(url) {
      // A page that hangs would never make room for the next one.
      if (health.isHung()) await endPage();
      address = url;
      isGone = false;
      await host.allowPermissions(url, window);
      const fence = fences.get(id);
      // This must come before the navigation. The fence stops an address outside its home unless
      // it is the one sent to, and would report it as a link to open.
      if (fence) fence.sentTo = url;
      await page.goto(url, { waitUntil: 'load', timeout: 0 });
      // The mouse's "back" button would lead to the blank page that was there first.
      await session.send('Page.resetNavigationHistory').catch(() => {});
    },
    async reload() {
      // A page without a working process can't reload itself, so it is loaded anew from the last
      // address.
      if (isGone || health.isHung()) await window.load(address);
      else await page.reload({ waitUntil: 'load', timeout: 0 });
    },
    endPage: () => void endPage(),
    async show() {
      await frame.show();
      // One that was minimised or maximised meanwhile is in front, but keys don't reach it.
      if (!options.overlay) await page.bringToFront().catch(() => {});
    },
    hide: () => void frame.hide(),
    isVisible: frame.isVisible,
    focus() {
      frame
        .restore()
        .then(() => page.bringToFront())
        .catch(() => {});
    },
    setBounds: frame.setBounds,
    maximize: frame.maximize,
    close: () => void page.close().catch(() => {}),
    leave() {
      // The page may run its farewell code, and its question is accepted elsewhere. If it is still
      // there after the limit, it is closed without asking; if it is already gone, that failure is
      // swallowed.
      page.close({ runBeforeUnload: true }).catch(() => {});
      clock.after(LEAVE_LIMIT_MS, window.close);
    },
    on: events.on,
  };
  // The crash comes back as `Target.targetCrashed`, and only `reportCrash` then marks the page as
  // gone.
  const endPage = () => session.send('Page.crash').catch(() => {});

  const reportCrash = ({ targetId, status, errorCode }: Protocol.Target.TargetCrashedEvent) => {
    // The root session reports the crashes of other pages, too.
    if (targetId !== id) return;
    isGone = true;
    // Drops the open question, so that the next process isn't judged by the silence of the dead
    // one.
    health.reset();
    events.emit('gone', { reason: status, exitCode: errorCode });
  };
  browser.root.on('Target.targetCrashed', reportCrash);
  const end = () => {
    // A browser that goes may also close its page; whichever comes first emits "closed", the other
    // does nothing.
    if (!isOpen) return;
    isOpen = false;
    health.cancel();
    // The root session outlives the window and would keep this listener.
    browser.root.off('Target.targetCrashed', reportCrash);
    events.emit('closed', undefined);
  };
  page.once('close', end);
  browser.onGone(end);
  session.on('Page.windowOpen', ({ url }) => events.emit('open-link', url));
  // Without a fence the page may go anywhere. With one, a refused address becomes a link to open,
  // just like a new window that the page asks for.
  if (options.staysIn) {
    fences.set(id, { staysIn: options.staysIn, onLeave: (url) => events.emit('open-link', url) });
  }
  watchLoading(page, events.emit);
  await markPage(session, {
    title: options.fixedTitle ? options.title : null,
    onFocus: () => host.onFocus(window),
    onFullScreen: (isOn) => events.emit('full-screen', isOn),
  });
  // Awaited, because the script only reaches documents that begin after it is registered.
  if (script) {
    push = await hostBridge(session, { window, script, home: homeOf(options), answers });
  }
  // Otherwise a page that has drawn nothing is white, and so is all that an overlay leaves free.
  const color = toRgba(options.background ?? DARK);
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color });
  await frame.sizeContent(options.width, options.height);
  if (options.hidden) await frame.hide();
  if (options.fullScreen) frame.fillScreen();

  // Puts the first load off until the caller has the window and can listen to its events. A failed
  // load is reported as an event, so the rejection is dropped here.
  setImmediate(() => {
    window.load(options.url).catch(() => {});
  });
  return { window, page };
}
