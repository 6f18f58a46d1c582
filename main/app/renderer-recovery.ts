/*
 * Listens to a window's page events and turns an unexpected end into a reload whose hash carries
 * the reason, exit code and time. A hang takes the same path: when its grace period runs out, the
 * page is ended, and the gone event that follows does the reload. The returned function cancels a
 * running countdown and removes the listeners.
 */
import type { AppWindow } from '#runtime/runtime.ts';
import { encodeRendererCrash } from '#shared/app/renderer-crash.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';

const HANG_GRACE_MS = 15_000;
const MAX_RELOADS = 3;
const RELOAD_WINDOW_MS = 60_000;

interface Dependencies {
  /** Reloads the page, with this hash in its address. */
  reload(hash: string): void;
  log: Log;
  clock?: Clock;
}

/** Brings the page back when its process has crashed or hangs, unless it keeps doing so. */
export function bindRendererCrashRecovery(
  window: Pick<AppWindow, 'on' | 'isOpen' | 'endPage'>,
  { reload, log, clock = realClock }: Dependencies,
): Cancel {
  // Times of the reloads made, pruned at each crash. A refused one isn't added, so reloading
  // resumes once the oldest has aged out.
  let reloads: number[] = [];
  let endHang: Cancel | null = null;
  let wasHanging = false;

  const forgetHang = () => {
    endHang?.();
    endHang = null;
  };

  const removers = [
    window.on('gone', (end) => {
      // A countdown left running would end the page that comes next.
      forgetHang();
      const reason = wasHanging ? 'unresponsive' : end.reason;
      wasHanging = false;
      if (end.reason === 'clean-exit') return;
      const exitCode = end.exitCode ?? null;
      log('error', `Main window renderer gone: ${reason}`, { reason, exitCode });
      if (!window.isOpen()) return;
      const at = clock.now();
      reloads = reloads.filter((time) => at - time <= RELOAD_WINDOW_MS);
      if (reloads.length >= MAX_RELOADS) {
        log('error', 'Main window renderer keeps crashing; not reloading again', { reloads: reloads.length });
        return;
      }
      reloads.push(at);
      reload(encodeRendererCrash({ reason, exitCode, at }));
    }),

    window.on('unresponsive', () => {
      // A repeated event doesn't restart a countdown that is already running.
      if (endHang || !window.isOpen()) return;
      log('warn', 'Main window unresponsive');
      endHang = clock.after(HANG_GRACE_MS, () => {
        endHang = null;
        if (!window.isOpen()) return;
        log('error', `Main window still unresponsive after ${HANG_GRACE_MS} ms; restarting its renderer`);
        // Set before the page is ended, since the gone event may arrive during that call and has
        // to report the hang, not the kill.
        wasHanging = true;
        window.endPage();
      });
    }),

    window.on('responsive', () => {
      if (endHang) log('info', 'Main window responsive again');
      forgetHang();
    }),
  ];

  return () => {
    forgetHang();
    for (const remove of removers) remove();
  };
}
