/*
 * Follows the platform's updater from the first check to the installation and keeps one state for
 * the interface. initAutoUpdater has to run first: it subscribes to the updater's events, which
 * change the state before they are pushed, and schedules a check. Installing takes two steps:
 * quitAndInstall marks the wish and starts the shutdown, and installUpdate then runs the
 * installer. A refusal reaches the relaunched process as an argument, which sets its first state
 * and stops its checks.
 */
import type { Runtime, Updater } from '#runtime/runtime.ts';
import type { AutoUpdateState } from '#shared/app/auto-update.ts';
import type { Push } from '#shared/channels/table.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock, wait } from '#shared/clock.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { Log } from '#shared/log.ts';
import type { IpcResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';

const FIRST_CHECK_DELAY_MS = 5000;
/** How long the installer may take to refuse or to end this process. */
const INSTALLER_LIMIT_MS = 1500;
/** Passes the installer's refusal on to the relaunched application. */
const REFUSAL_ARGUMENT = '--update-refused=';

interface Dependencies {
  runtime: Pick<Runtime, 'isPackaged' | 'updater' | 'relaunch'>;
  /** The command-line arguments. */
  args: readonly string[];
  /** Starts the shutdown. */
  quit(): void;
  push: Push;
  log: Log;
  clock?: Clock;
}

const finiteOr0 = (value: number): number => (Number.isFinite(value) ? value : 0);

/** Downloads a new version as soon as it is found, and installs it when the application quits. */
export function createAutoUpdater({ runtime, args, quit, push, log, clock = realClock }: Dependencies) {
  // '--update-refused=Access denied' gives 'Access denied'. An argument with no text after the
  // equals sign still counts as a refusal, since only undefined means that there was none.
  const refusal = args.find((arg) => arg.startsWith(REFUSAL_ARGUMENT))?.slice(REFUSAL_ARGUMENT.length);
  const installRefused = refusal !== undefined;
  let state: AutoUpdateState = {
    phase: installRefused ? 'error' : 'idle',
    availableVersion: null,
    downloadPercent: 0,
    lastError: refusal ?? null,
    downloadedVersion: null,
    updateFailed: installRefused,
    installRefused,
  };
  let isInstalling = false;
  const change = (changes: Partial<AutoUpdateState>) => {
    // Makes a new object, so a state that getAutoUpdateState gave out earlier doesn't change in
    // its holder's hands.
    state = { ...state, ...changes };
  };

  function follow(updater: Updater): void {
    updater.on('checking', () => {
      // updateFailed is left as it was: an earlier failure stays known until the updater reports a
      // result.
      change({ phase: 'checking', lastError: null });
      push('AUTO_UPDATE_CHECKING', undefined);
    });
    updater.on('not-available', () => {
      change({ phase: 'not-available', updateFailed: false });
      push('AUTO_UPDATE_NOT_AVAILABLE', undefined);
    });
    updater.on('available', ({ version }) => {
      change({ phase: 'available', availableVersion: version, updateFailed: false });
      push('AUTO_UPDATE_AVAILABLE', { version });
    });
    updater.on('progress', (progress) => {
      const percent = finiteOr0(progress.percent);
      change({ phase: 'downloading', downloadPercent: percent });
      push('AUTO_UPDATE_PROGRESS', { percent, bytesPerSecond: finiteOr0(progress.bytesPerSecond) });
    });
    updater.on('downloaded', ({ version }) => {
      change({ phase: 'downloaded', downloadedVersion: version, downloadPercent: 100, updateFailed: false });
      push('AUTO_UPDATE_DOWNLOADED', { version });
    });
    updater.on('error', ({ message, stack }) => {
      log('error', 'Auto-updater error', { error: message, stack });
      // downloadedVersion survives an error, so a finished download isn't fetched again on
      // request.
      change({ phase: 'error', lastError: message, updateFailed: true });
      push('AUTO_UPDATE_ERROR', { message });
    });
  }

  function check(): void {
    // The same installer would be downloaded, offered and refused again, for ever.
    if (installRefused) return;
    // A rejection is only logged here; the state and the page learn of failures through the
    // 'error' event.
    runtime.updater?.check().catch((error) => {
      log('error', 'Auto-updater check failed', { error: errorText(error) });
    });
  }

  return {
    /** `feedUrl`: where the version file and the installers lie. */
    initAutoUpdater(feedUrl: string): void {
      const { updater } = runtime;
      if (!updater) return;
      updater.setFeed(feedUrl);
      follow(updater);
      clock.after(FIRST_CHECK_DELAY_MS, check);
    },

    getAutoUpdateState: (): AutoUpdateState => state,

    checkForUpdatesNow(): void {
      const isBusy = ['checking', 'available', 'downloading'].includes(state.phase);
      // The phase alone isn't enough: an error after a download sets it to 'error', while the
      // downloaded version still has to block a new check.
      if (runtime.isPackaged && !isBusy && !state.downloadedVersion) check();
    },

    /** Doesn't quit when the installer is missing. */
    async quitAndInstall(): Promise<IpcResult<{ success: true }>> {
      // Without an updater the answer is undefined, which counts as not ready too.
      if (!(await runtime.updater?.isReady())) {
        if (!state.downloadedVersion) return fail('UPDATE_NOT_READY', APP_FAILURES.noUpdate);
        // Forgets the vanished download first; otherwise checkForUpdatesNow would go on refusing
        // to check.
        change({ phase: 'idle', downloadedVersion: null });
        check();
        return fail('UPDATE_NOT_READY', APP_FAILURES.updateGone);
      }
      // Set before quit, so that the shutdown already finds it, and installUpdate doesn't return
      // early.
      isInstalling = true;
      quit();
      return ok({ success: true });
    },

    isInstallingUpdate: (): boolean => isInstalling,

    /** The last step of the shutdown. The installer ends the process; if it refuses, the application is relaunched. */
    async installUpdate(): Promise<void> {
      const { updater } = runtime;
      if (!isInstalling || !updater) return;
      // Listens before the installer is started, so that a refusal raised during the call isn't
      // missed.
      const refused = new Promise<string>((resolve) =>
        updater.on('error', ({ message }) => resolve(message)),
      );
      let failure: string | undefined;
      try {
        updater.quitAndInstall();
        // An 'error' event after 10 ms gives its message; 1500 ms without one give undefined,
        // which is taken as no refusal.
        failure = (await Promise.race([refused, wait(clock, INSTALLER_LIMIT_MS)])) ?? undefined;
      } catch (error) {
        // An installer that throws at once is treated like one that refuses by event.
        failure = errorText(error);
      }
      if (failure === undefined) return;
      log('error', 'The update was refused; starting again', { error: failure });
      runtime.relaunch([REFUSAL_ARGUMENT + failure]);
    },
  };
}

export type AutoUpdater = ReturnType<typeof createAutoUpdater>;
