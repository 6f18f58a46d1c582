/*
 * Tests the Electron runtime's life cycle against a faked Electron: ends, restarts, window
 * closing, screen changes and updates. The fakes write what happens into one shared list, and the
 * tests compare its order. Each test opens a runtime with one window and sends it the events that
 * Electron would. Listeners on the application and the list are cleared after each test, while the
 * fakes themselves live on through the whole run.
 */
import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Kept to be put back after each test, which runs as if on Windows.
 */
const platform = process.platform;

/** What happened to the process and its page, in order. */
const seen: string[] = [];
let isReady = false;
/**
 * Throws when something is used too early, so a runtime that touches such a part of Electron
 * before `ready()` fails its test. Once set, `isReady` stays true for the tests that follow.
 */
const onceReady = <T>(value: T): T => {
  if (!isReady) throw new Error('Electron is not ready');
  return value;
};

const app = Object.assign(new EventEmitter(), {
  isPackaged: true,
  getPath: () => '/somewhere',
  getPreferredSystemLanguages: () => [],
  commandLine: { appendSwitch() {} },
  setPath() {},
  async whenReady() {
    isReady = true;
  },
  relaunch: ({ args }: { args: string[] }) => void seen.push(`starts again with ${args}`),
  setAppUserModelId() {},
  // The end is noted before `quit` goes out, so an install that `quit` sets off comes after it in
  // the list.
  exit(code: number) {
    seen.push(`ends with ${code}`);
    app.emit('quit', {}, code);
  },
});

class BrowserWindow extends EventEmitter {
  /**
   * Grows over all tests and is never emptied; the window of the current test is the last one.
   */
  static open: BrowserWindow[] = [];
  #isDestroyed = false;
  #address = '';
  /** It stays as it is, whatever happens to the screens. */
  smallest: number[] = [];
  hangs = false;
  /** Its page wants to be asked before it closes. */
  asks = false;
  webContents = Object.assign(new EventEmitter(), {
    setWindowOpenHandler() {},
    // Leaving the old page comes first, as in a browser: a page that hangs also holds up the load
    // that should replace it.
    loadURL: async (address: string) => {
      await this.#unload();
      this.#address = address;
    },
  });
  constructor() {
    super();
    BrowserWindow.open.push(onceReady(this));
  }
  /**
   * Stands for a page's last work. Only an https page has something to save, so an empty window or
   * a blank page adds nothing to the list.
   */
  async #unload(): Promise<void> {
    if (this.hangs) await new Promise(() => {});
    if (this.#address.startsWith('https:')) seen.push('the page saves');
  }
  setMinimumSize(...size: number[]): void {
    this.#refuseDestroyed();
    this.smallest = size;
  }
  /**
   * A page that asks keeps the window open unless a listener prevents the event, which in Electron
   * means closing in spite of the page. The window is destroyed only after the page has unloaded,
   * so one that hangs stays.
   */
  close(): void {
    let stays = this.asks;
    if (stays) this.webContents.emit('will-prevent-unload', { preventDefault: () => (stays = false) });
    if (!stays) void this.#unload().then(() => this.destroy());
  }
  /**
   * Electron's objects throw when they are used after their end; this makes a late call on a
   * closed window fail the test.
   */
  #refuseDestroyed(): void {
    if (this.#isDestroyed) throw new TypeError('Object has been destroyed');
  }
  isDestroyed = () => this.#isDestroyed;
  destroy(): void {
    this.#refuseDestroyed();
    this.#isDestroyed = true;
    this.emit('closed');
  }
}

const display = (width: number, height: number) => ({ workAreaSize: { width, height } });
const screen = Object.assign(new EventEmitter(), {
  displays: [display(2560, 1400)],
  getAllDisplays: () => onceReady(screen.displays),
});

// The factory reads `app`, `BrowserWindow` and `screen`, so it may run only after they are set up.
// That is why `index.ts` is imported inside `open()` and not at the top.
vi.mock('electron', () => ({
  app,
  BrowserWindow,
  Menu: { setApplicationMenu: () => onceReady(null) },
  powerMonitor: { on: () => onceReady(null) },
  protocol: { registerSchemesAsPrivileged() {} },
  screen,
  session: {
    // A getter, so that the check comes when the session is read and not when the module is
    // loaded.
    get defaultSession() {
      return onceReady({
        setPermissionRequestHandler() {},
        setPermissionCheckHandler() {},
        protocol: { handle() {} },
        cookies: new EventEmitter(),
      });
    },
  },
}));

/** An installer waits, and starts with the end of the process. */
const autoUpdater = Object.assign(new EventEmitter(), {
  autoInstallOnAppQuit: true,
  // The check itself succeeds and only the download it started fails, so the error shows up only
  // for code that waits for `downloadPromise`.
  checkForUpdates: async () => ({ downloadPromise: Promise.reject(new Error('The download broke off')) }),
});
vi.mock('electron-updater', () => ({ default: { autoUpdater } }));

beforeEach(() => {
  Object.defineProperty(process, 'platform', { value: 'win32' });
  // Plays the installer: it looks at the flag at the moment of `quit`, so putting the update off
  // beforehand leaves no `installs` in the list.
  app.on('quit', () => autoUpdater.autoInstallOnAppQuit && seen.push('installs'));
});
afterEach(() => {
  vi.useRealTimers();
  Object.defineProperty(process, 'platform', { value: platform });
  // Without this, the runtimes of earlier tests would answer the next test's events too, and
  // installs would be listed several times.
  app.removeAllListeners();
  seen.splice(0);
});

async function open() {
  const { createElectron } = await import('./index.ts');
  const runtime = createElectron({ userData: '', resources: '', bridgeFile: '' });
  await runtime.ready();
  const options = { url: 'https://kelvori.example', title: '', width: 1100, height: 720 };
  const window = await runtime.openWindow({ ...options, minWidth: 1100, minHeight: 720 });
  return { runtime, window, native: BrowserWindow.open.at(-1) as BrowserWindow };
}

// The list is emptied between the two ends, so the second expectation shows only the restart, with
// no install.
test('an update that waits is installed at a plain end, not by one that starts again', async () => {
  const { runtime } = await open();
  await runtime.exit(0);
  expect(seen.splice(0)).toEqual(['ends with 0', 'installs']);
  runtime.relaunch(['kelvori://link']);
  await runtime.exit(0);
  expect(seen).toEqual(['starts again with kelvori://link', 'ends with 0']);
});

/** Ends as the application does: its last task waits until the window is closed. */
async function endInOrder({ runtime, window, native }: Awaited<ReturnType<typeof open>>, ask: () => void) {
  runtime.on('quit-requested', window.leave);
  const closed = new Promise((resolve) => window.on('closed', resolve));
  // Lets the opening load finish. `loadURL` sets the address only after a wait, and without an
  // https address the page would save nothing.
  await new Promise(setImmediate);
  ask();
  await closed;
  // The application must see the window as gone, even where the native one still exists.
  expect([window.isOpen(), runtime.windows()]).toEqual([false, []]);
  seen.push(`the last task ends ${native.isDestroyed() ? 'without' : 'with'} a window`);
  await runtime.exit(0);
}

test('Windows waits for a window at its own end, until the application has ended, without an install', async () => {
  const opened = await open();
  // Registered before `leave`, so it checks that the flag is already set when the application
  // hears of the end.
  opened.runtime.on('quit-requested', () => expect(opened.runtime.isSystemEnding).toBe(true));
  const event = { preventDefault: () => seen.push('Windows waits') };
  // The page saves before `Windows waits`, because the runtime tells its listeners first and holds
  // up the system afterwards. The native window outlives the last task, as Windows waits only as
  // long as there is one.
  await endInOrder(opened, () => opened.native.emit('query-session-end', event));
  expect(seen).toEqual([
    'the page saves',
    'Windows waits',
    'the last task ends with a window',
    'ends with 0',
  ]);
});

test('a page that hangs holds up the end of Windows for no more than a second', async () => {
  const opened = await open();
  // Only `setTimeout` is faked: `endInOrder` still needs a real `setImmediate`.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  await endInOrder(opened, () => {
    // Set only now, since a page that hung from the start would never have finished its opening
    // load.
    opened.native.hangs = true;
    opened.native.emit('query-session-end', { preventDefault() {} });
    vi.advanceTimersByTime(1000);
  });
  expect(seen).toEqual(['the last task ends with a window', 'ends with 0']);
});

test('an ordinary end closes the window at once, also one whose page asks first', async () => {
  const opened = await open();
  opened.native.asks = true;
  // This clock is never moved on, so a close that waited for a timeout would leave the test
  // hanging.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  await endInOrder(opened, () => app.emit('before-quit', { preventDefault() {} }));
  expect(opened.runtime.isSystemEnding).toBe(false);
  expect(seen).toEqual(['the page saves', 'the last task ends without a window', 'ends with 0', 'installs']);
});

// Each side is the smaller of the wanted size and the tightest screen: 1100 by 720 beside a work
// area of 1280 by 672 gives 1100 by 672.
test('the smallest window fits beside the task bar of every screen, also of one that comes later', async () => {
  const { native } = await open();
  expect(native.smallest).toEqual([1100, 720]);
  screen.displays.push(display(1280, 672));
  screen.emit('display-added');
  expect(native.smallest).toEqual([1100, 672]);
  // The only screen left is 1024 by 728. The height returns to 720, which shows that the size is
  // worked out from the wanted one again and not from the last result.
  screen.displays = [display(1024, 728)];
  screen.emit('display-metrics-changed');
  expect(native.smallest).toEqual([1024, 720]);
  native.destroy();
  // Passes only if nothing sets a size on the destroyed window, which would throw out of this
  // `emit`.
  screen.emit('display-removed');
});

// There is an updater to ask only because the fake is packaged and the platform reads `win32`.
test('a download that breaks off fails the check for updates', async () => {
  const { runtime } = await open();
  await expect(runtime.updater?.check()).rejects.toThrow('The download broke off');
});
