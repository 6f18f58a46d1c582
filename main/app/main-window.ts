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

  /** The page never opens a window of its own; what leads elsewhere belongs into the browser. */
  function openLink(link: string): void {
    if (!/^https?:/i.test(link)) return;
    runtime.openExternal(link).catch((error) => {
      log('warn', 'Link could not be opened', { error: errorText(error) });
    });
  }

  /** Whatever became of the first page, the streamer is to see it. */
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
    /** Completes when the page has sent its last edits, and the window is gone. */
    closed: (): Promise<void> => closed,
    /** Its process has ended, or it is loaded anew: what it asked for ends with it. */
    onPageGone: (listener: () => void): void => void pageGone.add(listener),
    /** The interface chooses the device that it plays on; no page uses anything else of the machine. */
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
        // A failure is told by the window itself.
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
