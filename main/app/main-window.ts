import type { AppWindow, Rectangle, Runtime } from '#runtime/runtime.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import { bindRendererCrashRecovery } from './renderer-recovery.ts';

const QUIET_MIN_SIZE = { width: 1100, height: 720 };
const QUIET_TITLE_BAR = { color: '#121316', symbolColor: '#b4b7be', height: 64 };
const SHARE_OF_SCREEN = 0.8;

/** Where the window goes when it isn't maximised: most of the screen, in its middle. */
export function restoredBounds(area: Rectangle): Rectangle {
  const side = (length: number, least: number) =>
    Math.min(length, Math.max(least, Math.round(length * SHARE_OF_SCREEN)));
  const width = side(area.width, QUIET_MIN_SIZE.width);
  const height = side(area.height, QUIET_MIN_SIZE.height);
  return {
    x: Math.round(area.x + (area.width - width) / 2),
    y: Math.round(area.y + (area.height - height) / 2),
    width,
    height,
  };
}

interface Dependencies {
  runtime: Pick<Runtime, 'openWindow' | 'openExternal' | 'primaryDisplay'>;
  /** The interface's start page. */
  url: string;
  onClosed(): void;
  log: Log;
  clock?: Clock;
}

/** The window that holds the whole interface. */
export function createMainWindow(deps: Dependencies) {
  const { runtime, url, log, clock = realClock } = deps;
  let window: AppWindow | null = null;
  let closed: Promise<void> = Promise.resolve();
  const pageGone = new Set<() => void>();
  const tellPageGone = () => {
    for (const listener of pageGone) listener();
  };

  /** Links open in the browser: the page never opens a window of its own. */
  function openLink(link: string): void {
    if (!/^https?:/i.test(link)) return;
    runtime.openExternal(link).catch((error) => {
      log('warn', 'Link could not be opened', { error: errorText(error) });
    });
  }

  /** Resolves even if the page fails to load, so that the streamer sees the window in any case. */
  const firstPage = (opened: AppWindow) =>
    new Promise<void>((resolve) => {
      opened.on('loaded', () => resolve());
      opened.on('load-failed', ({ error }) => {
        log('error', 'Main window failed to load', { error });
        resolve();
      });
    });

  async function layOut(opened: AppWindow): Promise<void> {
    try {
      opened.setBounds(restoredBounds((await runtime.primaryDisplay()).workArea));
      opened.maximize();
    } catch (error) {
      log('warn', 'Window layout failed', { error: errorText(error) });
    }
  }

  return {
    current: (): AppWindow | null => (window?.isOpen() ? window : null),
    focus: (): void => window?.focus(),
    leave: (): void => window?.leave(),
    /** Resolves when the page has saved its last edits and the window is closed. */
    closed: (): Promise<void> => closed,
    /** Called when the page's process has ended or the page reloads: whatever it started has to stop. */
    onPageGone: (listener: () => void): void => void pageGone.add(listener),
    /** The page may select the audio output, and gets no other permission. */
    mayUse: (permission: string, asking: AppWindow | null): boolean =>
      permission === 'speaker-selection' && asking !== null && asking === window,

    async open(): Promise<void> {
      const opened = await runtime.openWindow({
        url,
        title: 'Kelvori',
        ...QUIET_MIN_SIZE,
        minWidth: QUIET_MIN_SIZE.width,
        minHeight: QUIET_MIN_SIZE.height,
        hidden: true,
        bridge: 'launcher',
        titleBarOverlay: QUIET_TITLE_BAR,
        staysIn: url,
      });
      window = opened;
      closed = new Promise((resolve) => opened.on('closed', () => resolve()));
      const unbind = bindRendererCrashRecovery(opened, {
        // "load-failed" reports a failure.
        reload: (hash) => void opened.load(`${url}#${hash}`).catch(() => {}),
        log,
        clock,
      });
      opened.on('gone', tellPageGone);
      opened.on('loading', tellPageGone);
      opened.on('open-link', openLink);
      opened.on('closed', () => {
        unbind();
        window = null;
        deps.onClosed();
      });
      await firstPage(opened);
      await layOut(opened);
      opened.show();
    },
  };
}

export type MainWindow = ReturnType<typeof createMainWindow>;
