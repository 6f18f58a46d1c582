import type { AppWindow, Rectangle, Runtime, WindowAnswers } from '#runtime/runtime.ts';
import type { JumpscareDisplayMode, NumberedScare } from '#shared/app/scare-window.ts';
import { OBS_WINDOW_TITLE, SCARE_CHANNELS } from '#shared/app/scare-window.ts';
import { singleFlight } from '#shared/async.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { JumpscareShowRequest } from '#shared/rules/effects.ts';
import type { LocalSettings } from './local-settings.ts';

const OVERLAY_TITLE = 'Kelvori Overlay';

interface Dependencies {
  runtime: Pick<Runtime, 'openWindow' | 'primaryDisplay'>;
  settings: Pick<LocalSettings, 'getJumpscareDisplayMode' | 'setJumpscareDisplayMode'>;
  mainWindow(): AppWindow | null;
  /** The page that shows the pictures, and its preload script. */
  url: string;
  bridgeScript: string;
  log: Log;
}

/** One attempt to open the window. Late events of a discarded attempt are ignored. */
interface Overlay {
  window: AppWindow | null;
  isReady: boolean;
}

/** Puts pictures in front of everything on the streamer's screen. */
export function createScareWindow({ runtime, settings, mainWindow, url, bridgeScript, log }: Dependencies) {
  let overlay: Overlay | null = null;
  let currentMode: JumpscareDisplayMode = 'overlay';
  let pending: NumberedScare | null = null;
  let newest = 0;
  let shuttingDown = false;

  const storedMode = (): JumpscareDisplayMode =>
    settings.getJumpscareDisplayMode() === 'external' ? 'external' : 'overlay';

  /** Outside Electron each question opens a page, and a combo asks as often as it scares. */
  const screenBounds = singleFlight(async (): Promise<Rectangle> => {
    const { x, y, width, height } = await runtime.primaryDisplay();
    return { x, y, width, height };
  });

  function discard(given: Overlay): void {
    if (overlay === given) overlay = null;
    given.window?.close();
  }

  async function createOverlayWindow(): Promise<void> {
    if (overlay || shuttingDown) return;
    const mine: Overlay = { window: null, isReady: false };
    overlay = mine;
    currentMode = storedMode();
    try {
      const bounds = await screenBounds();
      const window = await runtime.openWindow({
        url,
        title: currentMode === 'external' ? OBS_WINDOW_TITLE : OVERLAY_TITLE,
        fixedTitle: true,
        width: bounds.width,
        height: bounds.height,
        hidden: true,
        overlay: true,
        bridge: { script: bridgeScript },
        staysIn: url,
      });
      mine.window = window;
      if (overlay !== mine) return window.close();

      const giveUp = (reason: string) => {
        log('warn', 'Jumpscare window lost its page', { reason });
        // A stale picture must not appear with the next window.
        if (overlay === mine) pending = null;
        discard(mine);
      };
      window.on('closed', () => discard(mine));
      window.on('gone', ({ reason }) => giveUp(reason));
      window.on('load-failed', ({ error }) => giveUp(error));
      window.on('loaded', ({ status }) => (status >= 400 ? giveUp(`status ${status}`) : begin(mine, window)));
    } catch (error) {
      discard(mine);
      log('error', 'Jumpscare window could not be opened', { error: errorText(error) });
    }
  }

  function begin(mine: Overlay, window: AppWindow): void {
    mine.isReady = true;
    if (currentMode === 'external') window.show();
    const waiting = pending;
    pending = null;
    if (waiting) void present(window, waiting);
  }

  async function present(window: AppWindow, scare: NumberedScare): Promise<void> {
    // The streamer may have changed the screen since the last one.
    const bounds = await screenBounds().catch(() => null);
    if (scare.id !== newest) return;
    if (scare.mediaUrl) {
      if (bounds) window.setBounds(bounds);
      window.show();
    } else if (currentMode === 'overlay') window.hide();
    window.send(SCARE_CHANNELS.show, scare);
  }

  function showJumpscare(request: JumpscareShowRequest): void {
    const scare = { ...request, id: ++newest };
    if (overlay?.isReady && overlay.window) return void present(overlay.window, scare);
    pending = scare;
    void createOverlayWindow();
  }

  function rebuildOverlayWindow(): void {
    const former = overlay;
    if (former) discard(former);
    currentMode = storedMode();
    if (former || currentMode === 'external') void createOverlayWindow();
  }

  return {
    showJumpscare,

    /** Opens the window early, so that the first picture appears without delay. */
    prewarmOverlayWindow(): void {
      setImmediate(() => {
        if (mainWindow()) void createOverlayWindow();
      });
    },

    /** The broadcasting program expects its window from the beginning. */
    createOverlayWindowAtStartup(): void {
      if (storedMode() === 'external') void createOverlayWindow();
    },

    /** From now on no window opens. */
    markOverlayShutdown(): void {
      shuttingDown = true;
    },

    getJumpscareDisplayMode: settings.getJumpscareDisplayMode,
    async setJumpscareDisplayMode(mode: JumpscareDisplayMode): Promise<void> {
      await settings.setJumpscareDisplayMode(mode);
      if (mode !== currentMode) rebuildOverlayWindow();
    },

    /** Wraps the handlers of window messages, and handles the notices of the scare page itself. */
    hearBeside: (answers: WindowAnswers): WindowAnswers => ({
      request: answers.request,
      notice(from, channel, args) {
        if (from !== overlay?.window) return answers.notice(from, channel, args);
        // The next picture may have started while this notice was in transit.
        const isOver = channel === SCARE_CHANNELS.hide && args[0] === newest;
        if (isOver && currentMode === 'overlay') from.hide();
      },
    }),
  };
}

export type ScareWindowControl = ReturnType<typeof createScareWindow>;
