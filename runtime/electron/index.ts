import { resolve } from 'node:path';
import type { WebContents } from 'electron';
import { app, BrowserWindow, Menu, powerMonitor, session } from 'electron';
import { createContent } from '../content.ts';
import { createEvents } from '../events.ts';
import type { AppWindow, Runtime, RuntimeEvents, Updater, WindowAnswers } from '../runtime.ts';
import { APP_ID } from './app-id.mjs';
import { contentUrl, registerContentScheme } from './content-scheme.ts';
import { createDesktop, findSecrets } from './desktop.ts';
import type { Partition } from './partition.ts';
import { createPartition } from './partition.ts';
import { askForStart, START_AGAIN } from './run-electron.ts';
import { setSwitches } from './switches.ts';
import { createUpdater } from './updater.ts';
import { openAppWindow } from './window.ts';

export interface ElectronOptions {
  /** Of a build that runs from its source folder; a packaged one has the system's own place. */
  userData: string;
  resources: string;
  /** The built script that gives the launcher its bridge. */
  bridgeFile: string;
}

/** The streamer's desktop. Must be called before Electron is ready. */
export function createElectron({ userData, resources, bridgeFile }: ElectronOptions): Runtime {
  const { isPackaged } = app;
  if (!isPackaged) app.setPath('userData', userData);
  setSwitches();
  registerContentScheme();

  const events = createEvents<RuntimeEvents>();
  const content = createContent();
  const open = new Map<BrowserWindow, AppWindow>();
  let answers: WindowAnswers | null = null;
  let isEnding = false;
  let isSystemEnding = false;
  /** The arguments of the start that follows this one's end. */
  let nextStart: readonly string[] | null = null;
  let updater: Updater | null = null;

  const windowOf = (contents: WebContents) => {
    const native = BrowserWindow.fromWebContents(contents);
    return (native && open.get(native)) ?? null;
  };
  const common = { content, windowOf };
  const home = createPartition(() => session.defaultSession, common);
  const partitions = new Map<string, Partition>();
  const partition = (name: string): Partition => {
    const found = partitions.get(name) ?? createPartition(() => session.fromPartition(name), common);
    partitions.set(name, found);
    return found;
  };

  app.on('before-quit', (event) => {
    // Before the application listens there is nothing to end in order.
    if (!isEnding && events.emit('quit-requested', undefined)) event.preventDefault();
  });
  // Windows shuts down, or the user logs off: neither asks the application itself to quit.
  function holdSessionEnd(event: { preventDefault(): void }): void {
    isSystemEnding = true;
    // The system would kill an installer in mid-work.
    updater?.putOff();
    updater = null;
    if (!isEnding && events.emit('quit-requested', undefined)) event.preventDefault();
  }
  app.on('window-all-closed', () => {
    if (isEnding) return;
    events.emit('all-windows-closed', undefined);
    // A Mac's application stays in the dock without a window.
    if (process.platform !== 'darwin') events.emit('quit-requested', undefined);
  });
  app.on('browser-window-focus', (_event, native) => {
    const window = open.get(native);
    if (window) events.emit('focus', window);
  });
  app.on('open-url', (event, url) => {
    event.preventDefault();
    events.emit('link', url);
  });

  return {
    name: `Electron ${process.versions.electron}`,
    isPackaged,
    folders: {
      userData: app.getPath('userData'),
      temp: app.getPath('temp'),
      // Asked late: Electron throws where the system has no such folder.
      get documents() {
        return app.getPath('documents');
      },
      resources: isPackaged ? process.resourcesPath : resources,
    },
    locale: app.getPreferredSystemLanguages()[0] ?? 'en',
    get updater() {
      return updater;
    },
    get isSystemEnding() {
      return isSystemEnding;
    },
    on: events.on,

    async claimSingleInstance(onSecondStart) {
      if (!app.requestSingleInstanceLock()) return false;
      app.on('second-instance', (_event, args) => onSecondStart(args));
      return true;
    },
    registerLinkScheme(scheme) {
      const [, folder = '.'] = process.argv;
      if (!isPackaged && process.platform === 'win32') {
        app.setAsDefaultProtocolClient(scheme, process.execPath, [resolve(folder)]);
      } else app.setAsDefaultProtocolClient(scheme);
    },
    async ready() {
      await app.whenReady();
      if (isPackaged) Menu.setApplicationMenu(null);
      powerMonitor.on('resume', () => events.emit('resume', undefined));
      if (isPackaged && process.platform === 'win32') {
        app.setAppUserModelId(APP_ID);
        updater = createUpdater(() => {
          isEnding = true;
        });
      }
    },
    async exit(code) {
      isEnding = true;
      if (!nextStart) return app.exit(code);
      // An installer would end the next start, and begin none itself.
      updater?.putOff();
      if (isPackaged) {
        app.relaunch({ args: [...nextStart] });
        return app.exit(code);
      }
      // A build in its source folder is gone with the process that made it: that one starts it again.
      await askForStart(nextStart);
      app.exit(START_AGAIN);
    },
    relaunch(args = []) {
      nextStart = args;
    },

    web: home.web,
    partition: (name) => partition(name).web,
    contentUrl,
    serveContent: content.serve,

    async openWindow(options) {
      const { bridge } = options;
      const { window, native } = openAppWindow(options, {
        session: (options.partition ? partition(options.partition) : home).session(),
        script: bridge === 'launcher' ? bridgeFile : (bridge?.script ?? null),
        answers: () => answers,
        isSystemEnding: () => isSystemEnding,
      });
      open.set(native, window);
      native.on('query-session-end', holdSessionEnd);
      window.on('closed', () => open.delete(native));
      return window;
    },
    windows: () => [...open.values()],
    answerWindows(given) {
      answers = given;
    },

    ...createDesktop((window) => [...open].find(([, other]) => other === window)?.[0]),
    get secrets() {
      return findSecrets();
    },
  };
}
