import type { EventEmitter } from 'node:events';
import type { Session } from 'electron';
import { BrowserWindow, screen } from 'electron';
import { homeOf } from '../address.ts';
import { LEAVE_LIMIT_MS } from '../app-window.ts';
import { createEvents } from '../events.ts';
import type { AppWindow, WindowAnswers, WindowEvents, WindowOptions } from '../runtime.ts';
import { fencePage, reportPage } from './page-events.ts';
import { hostBridge } from './page-host.ts';
import { CHANNELS, HOME_ARGUMENT } from './page-transport.ts';

interface WindowHost {
  session: Session;
  /** The built bridge that the options name. */
  script: string | null;
  answers: () => WindowAnswers | null;
  /** Windows shuts down, or the user logs off. */
  isSystemEnding: () => boolean;
}

function createBrowserWindow(options: WindowOptions, { session, script }: WindowHost): BrowserWindow {
  const { title, width, height, hidden, titleBarOverlay, overlay } = options;
  const { fullScreen, background = '#0c0d0f' } = options;
  const window = new BrowserWindow({
    title,
    width,
    height,
    show: !hidden && !overlay,
    useContentSize: true,
    autoHideMenuBar: true,
    ...(titleBarOverlay ? { titleBarStyle: 'hidden', titleBarOverlay } : {}),
    ...(overlay
      ? {
          x: 0,
          y: 0,
          transparent: true,
          frame: false,
          alwaysOnTop: true,
          skipTaskbar: true,
          resizable: false,
          movable: false,
          focusable: false,
        }
      : { backgroundColor: background, fullscreen: fullScreen }),
    webPreferences: {
      session,
      sandbox: true,
      contextIsolation: true,
      nodeIntegration: false,
      // The stream goes on while a game covers the window.
      backgroundThrottling: false,
      // It would mark words without a menu to correct them, and load a dictionary from a foreign host.
      spellcheck: false,
      ...(script ? { preload: script, additionalArguments: [HOME_ARGUMENT + homeOf(options)] } : {}),
    },
  });
  if (overlay) {
    window.setVisibleOnAllWorkspaces(true);
    window.setIgnoreMouseEvents(true);
  }
  if (options.fixedTitle) window.on('page-title-updated', (event) => event.preventDefault());
  return window;
}

/** On a small or enlarged screen the window's foot would lie behind the task bar, and any screen can be its next. */
function limitSize(native: BrowserWindow, { minWidth = 0, minHeight = 0 }: WindowOptions): void {
  if (!minWidth && !minHeight) return;
  const limit = () => {
    const areas = screen.getAllDisplays().map(({ workAreaSize }) => workAreaSize);
    native.setMinimumSize(
      Math.min(minWidth, ...areas.map(({ width }) => width)),
      Math.min(minHeight, ...areas.map(({ height }) => height)),
    );
  };
  limit();
  const screens: EventEmitter = screen;
  for (const change of ['display-added', 'display-removed', 'display-metrics-changed']) {
    screens.on(change, limit);
    native.once('closed', () => screens.off(change, limit));
  }
}

export function openAppWindow(
  options: WindowOptions,
  host: WindowHost,
): { window: AppWindow; native: BrowserWindow } {
  const native = createBrowserWindow(options, host);
  limitSize(native, options);
  const { webContents } = native;
  const events = createEvents<WindowEvents>();
  let isHung = false;
  let isOpen = true;
  let isLeaving = false;
  const whileOpen =
    <A extends unknown[]>(work: (...args: A) => void) =>
    (...args: A) => {
      if (isOpen) work(...args);
    };
  function end(): void {
    if (!isOpen) return;
    isOpen = false;
    events.emit('closed', undefined);
  }
  /**
   * Windows waits only for programs with a visible window. This one is closed for the application as soon as its page
   * has left, but its frame stays until the process ends.
   */
  function leaveFrame(): void {
    // By its title Windows names the window that it waits for.
    native.on('page-title-updated', (event) => event.preventDefault());
    webContents.loadURL('about:blank').then(end, end);
    setTimeout(end, LEAVE_LIMIT_MS);
  }

  const window: AppWindow = {
    isOpen: () => isOpen,
    send: whileOpen((channel, payload) => webContents.send(CHANNELS.push, channel, payload)),
    async load(url) {
      // A page that hangs would never make room for the next one.
      if (isHung) webContents.forcefullyCrashRenderer();
      await webContents.loadURL(url);
    },
    async reload() {
      if (isHung) webContents.forcefullyCrashRenderer();
      const ended = new Promise<void>((resolve) => webContents.once('did-stop-loading', () => resolve()));
      webContents.reload();
      await ended;
    },
    endPage: whileOpen(() => webContents.forcefullyCrashRenderer()),
    show: whileOpen(() => {
      if (!options.overlay) return native.show();
      // A game in full screen may have come over it meanwhile.
      native.setAlwaysOnTop(true, 'screen-saver', 1);
      native.showInactive();
    }),
    hide: whileOpen(() => native.hide()),
    isVisible: () => isOpen && native.isVisible(),
    focus: whileOpen(() => {
      if (native.isMinimized()) native.restore();
      native.show();
      native.focus();
    }),
    setBounds: whileOpen((bounds) => native.setBounds(bounds)),
    maximize: whileOpen(() => native.maximize()),
    close: whileOpen(() => native.destroy()),
    leave: whileOpen(() => {
      if (isLeaving) return;
      isLeaving = true;
      if (host.isSystemEnding()) return leaveFrame();
      native.close();
      setTimeout(window.close, LEAVE_LIMIT_MS);
    }),
    on: events.on,
  };

  // Before the events, upon which the application may load the page anew.
  const setHung = (value: boolean) => () => {
    isHung = value;
  };
  webContents.on('unresponsive', setHung(true));
  webContents.on('responsive', setHung(false));
  webContents.on('render-process-gone', setHung(false));
  reportPage(webContents, events.emit);
  fencePage(webContents, options.staysIn, events.emit);
  if (host.script) hostBridge(webContents, { window, home: homeOf(options), answers: host.answers });
  native.on('enter-full-screen', () => events.emit('full-screen', true));
  native.on('leave-full-screen', () => events.emit('full-screen', false));
  native.once('closed', end);
  setImmediate(() => {
    window.load(options.url).catch(() => {});
  });
  return { window, native };
}
