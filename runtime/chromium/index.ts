/*
 * Puts together the `Runtime` that the application works with, on top of browser profiles. Windows
 * without a partition live in the `home` profile, the others in one that is made when its name is
 * first asked for. The functions share their state through the variables of `createChromium`: the
 * open windows with their pages, the focused window, the answers for windows and the arguments of
 * a restart. When the last window closes, a quit is requested; `exit` then closes the browsers
 * before it ends the process.
 */
import { spawn } from 'node:child_process';
import { createHash, randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { createContent } from '../content.ts';
import { createEvents } from '../events.ts';
import type { AppWindow, Runtime, RuntimeEvents, WindowAnswers } from '../runtime.ts';
import { writeClipboard } from './clipboard.ts';
import { contentUrl } from './content-address.ts';
import { cookieFile } from './cookie-file.ts';
import { ask } from './dialogs.ts';
import { chooseFiles } from './file-choice.ts';
import type { Partition } from './partition.ts';
import { createPartition } from './partition.ts';
import { primaryDisplay, thumbnail } from './pictures.ts';
import { createScriptedUpdater } from './scripted-updater.ts';
import { claimInstance } from './single-instance.ts';
import { openExternal, openPath } from './system.ts';
import { watchWaking } from './waking.ts';
import { openAppWindow } from './window.ts';

export interface ChromiumOptions {
  userData: string;
  resources: string;
  /** The built script that gives the launcher its bridge. */
  bridgeFile: string;
  headless: boolean;
  clock?: Clock;
  endProcess?: (code: number) => void;
}

/** An installed Chromium, Chrome or Edge as the desktop: for development, tests and machines without Electron. */
export function createChromium(options: ChromiumOptions): Runtime {
  const { userData, resources, bridgeFile, headless, clock = realClock } = options;
  const { endProcess = process.exit } = options;
  const events = createEvents<RuntimeEvents>();
  const content = createContent();
  // A map keeps the order of insertion, so its first entry is the window that has been open
  // longest.
  const open = new Map<AppWindow, Page>();
  const partitions = new Map<string, Partition>();
  let answers: WindowAnswers | null = null;
  let version = 'Chromium';
  let instance: { release(): void } | null = null;
  let front: AppWindow | null = null;
  // Set once by `exit`. It keeps a second call from running the shutdown again, and windows that
  // close meanwhile from asking for another quit.
  let isEnding = false;
  /** The arguments of the start that follows this one's end. */
  let nextStart: readonly string[] | null = null;

  const common = { headless, clock, content };
  const home = createPartition({
    ...common,
    profile: join(userData, 'browser'),
    cookies: cookieFile(join(userData, 'cookies.json'), clock),
  });
  const partition = (name: string): Partition => {
    const isTemporary = !name.startsWith('persist:');
    // The name holds a colon, which Windows doesn't allow in a folder's name. A hash gives a plain
    // name that is the same at each start, so a `persist:` partition finds its profile again.
    const folder = createHash('sha256').update(name).digest('hex').slice(0, 16);
    const profile = isTemporary
      ? join(tmpdir(), `kelvori-${randomUUID()}`)
      : join(userData, 'partitions', folder);
    // The first partition made under a name is kept. A temporary one is therefore shared by its
    // windows too, though `profile` gets a new random path at each call.
    const found = partitions.get(name) ?? createPartition({ ...common, profile, isTemporary });
    partitions.set(name, found);
    return found;
  };

  const requestQuit = () => events.emit('quit-requested', undefined);
  const quitFromOutside = () => {
    // Before the application listens there is nothing to end in order.
    if (!requestQuit()) process.exit(1);
  };
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, quitFromOutside);
  // On Windows a signal from the parent process is a kill.
  process.on('message', (message) => message === 'quit' && quitFromOutside());
  watchWaking(clock, () => events.emit('resume', undefined));

  async function exit(code: number): Promise<void> {
    if (isEnding) return;
    isEnding = true;
    // The order matters: the browsers let go of their profiles and the claim is released before
    // the successor starts, or it would meet both still in use.
    await Promise.all([home, ...partitions.values()].map((each) => each.close()));
    instance?.release();
    if (nextStart) {
      // Node's own flags and the script stay, the old arguments go: `node --x main.js old`
      // relaunched with `new` runs `node --x main.js new`.
      const args = [...process.execArgv, ...process.argv.slice(1, 2), ...nextStart];
      spawn(process.execPath, args, { detached: true, stdio: 'inherit' }).unref();
    }
    endProcess(code);
  }

  const { KVR_DEV_UPDATER: updates } = process.env;

  return {
    // A getter, because `ready` replaces the version after this object has been made.
    get name() {
      return version;
    },
    isPackaged: false,
    isSystemEnding: false,
    folders: { userData, temp: tmpdir(), documents: join(homedir(), 'Documents'), resources },
    locale: process.env.KVR_DEV_LOCALE ?? Intl.DateTimeFormat().resolvedOptions().locale,
    updater: updates
      ? createScriptedUpdater(updates, clock, () => {
          // An empty list still counts as a restart, one without arguments; only null means none.
          nextStart = [];
          void exit(0);
        })
      : null,
    secrets: null,
    on: events.on,

    async claimSingleInstance(onSecondStart) {
      // Null means that the claim was not obtained, which the caller sees as false.
      instance = await claimInstance(userData, process.argv.slice(2), onSecondStart);
      return instance !== null;
    },
    // A source folder is no program that a system could open links with: they come as start arguments.
    registerLinkScheme() {},
    async ready() {
      ({ version } = await home.browser());
    },
    relaunch(args = []) {
      // Nothing starts here: `exit` reads these arguments at its end.
      nextStart = args;
    },
    exit,

    web: home.web,
    partition: (name) => partition(name).web,
    contentUrl,
    serveContent: content.serve,

    async openWindow(wanted) {
      const { bridge } = wanted;
      const place = wanted.partition ? partition(wanted.partition) : home;
      // Taken before the new window opens, because `onFocus` may change `front` while it does.
      const former = front ?? [...open.keys()][0];
      const { window, page } = await openAppWindow(wanted, {
        browser: await place.browser(),
        fences: place.fences,
        clock,
        script: bridge ? await readFile(bridge === 'launcher' ? bridgeFile : bridge.script, 'utf8') : null,
        // Passed as a function, so that a window opened before `answerWindows` sees what is given
        // later.
        answers: () => answers,
        allowPermissions: place.allowPermissions,
        onFocus(focused) {
          front = focused;
          events.emit('focus', focused);
        },
      });
      open.set(window, page);
      // A browser opens every window in front, and one that is hidden afterwards would keep the keyboard.
      if (wanted.hidden && former?.isVisible())
        open
          .get(former)
          ?.bringToFront()
          .catch(() => {});
      window.on('closed', () => {
        // Deleted first, so that `open.size` counts only the windows that remain.
        open.delete(window);
        if (open.size || isEnding) return;
        events.emit('all-windows-closed', undefined);
        requestQuit();
      });
      return window;
    },
    windows: () => [...open.keys()],
    answerWindows(given) {
      answers = given;
    },

    // This calls the imported `ask`, not itself: a method's name is not in scope in its body. The
    // dialogs open in the `home` browser, whichever partition a window belongs to.
    ask: async (question) => ask(await home.browser(), question),
    chooseFiles: async (choice) => chooseFiles(await home.browser(), choice),
    async writeClipboard(text) {
      // Until a window has had the focus, the one open longest serves.
      const page = front ? open.get(front) : [...open.values()][0];
      if (!page) throw new Error('No window is open to copy from');
      await writeClipboard(page, text);
    },
    openExternal,
    openPath,
    primaryDisplay: async () => primaryDisplay(await home.browser()),
    thumbnail: async (...picture) => thumbnail(await home.browser(), ...picture),
  };
}
