import { spawn } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import puppeteer from 'puppeteer-core';
import type { AppWindow, Runtime, WindowAnswers } from '../runtime.ts';
import { contentUrl } from './content.ts';
import { findBrowser } from './find-browser.mjs';
import { openWebSession } from './web-session.ts';
import { connectWindow } from './window.ts';

export interface ChromiumOptions {
  userDataDir: string;
  /** The script that gives a page its bridge. */
  bridgeFile: string;
  headless: boolean;
}

const SWITCHES = [
  // Pictures and sounds may come from the local service on the loopback address.
  '--disable-features=LocalNetworkAccessChecks',
  '--autoplay-policy=no-user-gesture-required',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  // Lets tests attach; the port stands in the profile's DevToolsActivePort.
  '--remote-debugging-port=0',
];

/** An installed Chromium, Chrome or Edge as the desktop: for development, tests and machines without Electron. */
export async function startChromium({
  userDataDir,
  bridgeFile,
  headless,
}: ChromiumOptions): Promise<Runtime> {
  const executablePath = findBrowser();
  if (!executablePath) throw new Error('No Chromium, Chrome or Edge is installed.');
  // The browser refuses to run as root with its sandbox; nobody but a container does that.
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox'] : [];

  const [browser, bridge, web] = await Promise.all([
    puppeteer.launch({
      executablePath,
      headless,
      pipe: true,
      userDataDir: join(userDataDir, 'browser'),
      defaultViewport: null,
      ignoreDefaultArgs: ['--enable-automation'],
      args: [...SWITCHES, ...asRoot, ...(headless ? [] : ['--app=about:blank'])],
      handleSIGINT: false,
      handleSIGTERM: false,
      handleSIGHUP: false,
    }),
    readFile(bridgeFile, 'utf8'),
    openWebSession(join(userDataDir, 'cookies.json')),
  ]);

  const folders = new Map<string, string>();
  const open = new Set<AppWindow>();
  let firstPage = (await browser.pages())[0];
  let answers: WindowAnswers | null = null;
  let allClosed = () => {};
  browser.on('disconnected', () => {
    open.clear();
    allClosed();
  });

  return {
    name: (await browser.version()).replace(/^Headless/, '').replace(/^(\w+)\/(\d+).*$/, '$1 $2'),
    isPackaged: false,
    web,
    contentUrl,
    serveContent: (host, folder) => void folders.set(host, folder),
    async openWindow(options) {
      const page = firstPage ?? (await browser.newPage());
      firstPage = undefined;
      const window = await connectWindow(page, options, {
        folders,
        bridge: options.bridge ? bridge : null,
        answers: () => answers,
        closed() {
          open.delete(window);
          if (!open.size) allClosed();
        },
      });
      open.add(window);
      return window;
    },
    windows: () => [...open],
    answerWindows: (handlers) => {
      answers = handlers;
    },
    openExternal,
    onAllWindowsClosed: (listener) => {
      allClosed = listener;
    },
    async stop() {
      allClosed = () => {};
      if (browser.connected) await browser.close();
    },
  };
}

/** Hands the address to the system as one argument, never through a shell. */
function openExternal(url: string): Promise<void> {
  const [program, ...args] =
    process.platform === 'win32'
      ? ['rundll32', 'url.dll,FileProtocolHandler']
      : [process.platform === 'darwin' ? 'open' : 'xdg-open'];
  return new Promise((resolve, reject) => {
    const child = spawn(program ?? '', [...args, url], { detached: true, stdio: 'ignore' });
    child.once('error', reject);
    child.once('spawn', () => {
      child.unref();
      resolve();
    });
  });
}
