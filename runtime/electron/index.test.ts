import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const platform = process.platform;

/** What happened to the process, in order. */
const seen: string[] = [];
let isReady = false;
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
  exit(code: number) {
    seen.push(`ends with ${code}`);
    app.emit('quit', {}, code);
  },
});

class BrowserWindow extends EventEmitter {
  static open: BrowserWindow[] = [];
  #isDestroyed = false;
  webContents = Object.assign(new EventEmitter(), { setWindowOpenHandler() {}, loadURL: async () => {} });
  constructor(readonly options: { minWidth: number; minHeight: number }) {
    super();
    BrowserWindow.open.push(onceReady(this));
  }
  isDestroyed = () => this.#isDestroyed;
  destroy(): void {
    if (this.#isDestroyed) throw new TypeError('Object has been destroyed');
    this.#isDestroyed = true;
    this.emit('closed');
  }
}

vi.mock('electron', () => ({
  app,
  BrowserWindow,
  Menu: { setApplicationMenu: () => onceReady(null) },
  powerMonitor: { on: () => onceReady(null) },
  protocol: { registerSchemesAsPrivileged() {} },
  screen: { getPrimaryDisplay: () => onceReady({ workAreaSize: { width: 1280, height: 672 } }) },
  session: {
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
const autoUpdater = Object.assign(new EventEmitter(), { autoInstallOnAppQuit: true });
vi.mock('electron-updater', () => ({ default: { autoUpdater } }));

beforeEach(() => {
  Object.defineProperty(process, 'platform', { value: 'win32' });
  app.on('quit', () => autoUpdater.autoInstallOnAppQuit && seen.push('installs'));
});
afterEach(() => {
  Object.defineProperty(process, 'platform', { value: platform });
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

test('an update that waits is installed at a plain end, not by one that starts again', async () => {
  const { runtime } = await open();
  await runtime.exit(0);
  expect(seen.splice(0)).toEqual(['ends with 0', 'installs']);
  runtime.relaunch(['kelvori://link']);
  await runtime.exit(0);
  expect(seen).toEqual(['starts again with kelvori://link', 'ends with 0']);
});

test('Windows waits at its own end until the application has ended in order, without an install', async () => {
  const { runtime, window, native } = await open();
  runtime.on('quit-requested', () => {
    seen.push('begins to end');
    window.close();
  });
  native.emit('query-session-end', { preventDefault: () => seen.push('Windows waits') });
  await runtime.exit(0);
  expect(seen).toEqual(['begins to end', 'Windows waits', 'ends with 0']);
});

test('the smallest window fits beside the task bar', async () => {
  const { native } = await open();
  expect(native.options).toMatchObject({ minWidth: 1100, minHeight: 672 });
});
