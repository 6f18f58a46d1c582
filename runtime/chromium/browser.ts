import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import type { CDPSession, Page } from 'puppeteer-core';
import puppeteer from 'puppeteer-core';
import { findBrowser } from './find-browser.mjs';
import { closeLeftover } from './leftover.ts';

const DISABLED_FEATURES = [
  // Pictures and sounds may come from the local service on the loopback address.
  'LocalNetworkAccessChecks',
  // Two hidden pages, rendered at every start for an address bar that no window has.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // A process kept ready for the next site, to which no window ever goes.
  'SpareRendererForSitePerProcess',
];
const SWITCHES = [
  `--disable-features=${DISABLED_FEATURES.join()}`,
  '--autoplay-policy=no-user-gesture-required',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--no-startup-window',
  // Given only a port, puppeteer would open no pipe.
  '--remote-debugging-pipe',
];
// The browser refuses to run as root with its sandbox; nobody but a container does that.
const AS_ROOT = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];

const CLOSING_LIMIT_MS = 5000;
/** Dark from the start, so that a new window doesn't flash. */
const EMPTY_PAGE = 'data:text/html,<body style="background:rgb(12,13,15)">';

/** One running browser with a profile folder of its own. */
export interface Browser {
  readonly version: string;
  /** The connection to the browser itself: what is asked here holds for all its pages. */
  readonly root: CDPSession;
  openPage(): Promise<Page>;
  onGone(listener: () => void): void;
  close(): Promise<void>;
}

/** The port lets in whoever is on the machine, so only tests open it. With 0 it stands in the profile's DevToolsActivePort. */
function debuggingSwitches(): string[] {
  const port = process.env.KVR_DEV_DEBUGGING_PORT;
  return port ? [`--remote-debugging-port=${port}`] : [];
}

/**
 * Without an installed UTF-8 locale a browser on Linux can store nothing below a folder called "Jörg", and whatever page
 * reads from there waits without end. Its language stays the system's.
 */
function inUtf8({ LANGUAGE, LC_ALL, LC_MESSAGES, LANG, ...others }: NodeJS.ProcessEnv): NodeJS.ProcessEnv {
  return { ...others, LC_ALL: 'C.UTF-8', LANGUAGE: LANGUAGE || LC_ALL || LC_MESSAGES || LANG };
}

const launch = (executablePath: string, profile: string, headless: boolean) =>
  puppeteer.launch({
    executablePath,
    headless,
    pipe: true,
    userDataDir: profile,
    defaultViewport: null,
    waitForInitialPage: false,
    // A question may stay open for hours.
    protocolTimeout: 0,
    // The empty page would get a process, and nobody looks at it.
    ignoreDefaultArgs: ['--enable-automation', 'about:blank'],
    args: [...SWITCHES, ...debuggingSwitches(), ...AS_ROOT],
    env: inUtf8(process.env),
    handleSIGINT: false,
    handleSIGTERM: false,
    handleSIGHUP: false,
  });

export async function launchBrowser(profile: string, headless: boolean): Promise<Browser> {
  const executablePath = findBrowser();
  if (!executablePath) throw new Error('No Chromium, Chrome or Edge is installed.');
  await closeLeftover(profile);
  const browser = await launch(executablePath, profile, headless);
  const root = await browser.target().createCDPSession();
  await root.send('Target.setDiscoverTargets', { discover: true });
  // Whatever isn't allowed by name later on is refused without a question.
  await root.send('Browser.grantPermissions', { permissions: [] });

  /** A second start of the browser hands its wish to the first one: the only way to a window without address bar. */
  const openAppWindow = (url: string) =>
    new Promise<void>((resolve, reject) => {
      const child = spawn(executablePath, [...AS_ROOT, `--user-data-dir=${profile}`, `--app=${url}`], {
        stdio: 'ignore',
      });
      child.once('error', reject);
      child.once('exit', () => resolve());
    });

  return {
    version: (await browser.version()).replace(/^Headless/, '').replace(/^(\w+)\/(\d+).*$/, '$1 $2'),
    root,
    async openPage() {
      // Without a display nothing can flash, and the first address stays in the process of a blank page.
      const url = headless ? `about:blank#${randomUUID()}` : `${EMPTY_PAGE}<!--${randomUUID()}-->`;
      const arrival = browser.waitForTarget((target) => target.url() === url);
      await Promise.all([
        arrival,
        headless ? root.send('Target.createTarget', { url, newWindow: true }) : openAppWindow(url),
      ]);
      const page = await (await arrival).page();
      if (!page) throw new Error('The browser opened no window.');
      // Until then keys go nowhere, although the window is in front.
      await page.bringToFront();
      return page;
    },
    onGone: (listener) => void browser.once('disconnected', listener),
    async close() {
      if (!browser.connected) return;
      const stubborn = setTimeout(() => browser.process()?.kill('SIGKILL'), CLOSING_LIMIT_MS);
      await browser.close().catch(() => {});
      clearTimeout(stubborn);
    },
  };
}
