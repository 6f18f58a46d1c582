import { rm } from 'node:fs/promises';
import type { Protocol } from 'puppeteer-core';
import type { Clock } from '#shared/clock.ts';
import type { Content } from '../content.ts';
import type { AppWindow, WebSession } from '../runtime.ts';
import type { Browser } from './browser.ts';
import { launchBrowser } from './browser.ts';
import { browserCookies } from './browser-cookies.ts';
import type { CookieStore } from './cookie-file.ts';
import { refuseForeignPages } from './foreign-pages.ts';
import { withHiddenPage } from './hidden-page.ts';
import type { Fences } from './requests.ts';
import { watchRequests } from './requests.ts';
import { createWebSession } from './web-session.ts';

/** By the names that the application uses; what isn't here is always refused. */
const PERMISSIONS: Record<string, Protocol.Browser.PermissionType> = {
  'speaker-selection': 'speakerSelection',
  pointerLock: 'pointerLock',
};

interface Options {
  profile: string;
  /** The profile goes with the process. */
  isTemporary?: boolean;
  headless: boolean;
  clock: Clock;
  content: Content;
  cookies?: CookieStore;
}

/**
 * A web session and the browser in which its pages live. A profile of its own is the only storage of a browser that
 * is both apart from the others and outlives a restart.
 */
export function createPartition(options: Options) {
  const { profile, isTemporary = false, headless, clock, content } = options;
  const fences: Fences = new Map();
  let running: Promise<Browser> | null = null;
  let decide: Parameters<WebSession['allowPermissions']>[0] = () => false;

  async function launch(): Promise<Browser> {
    const browser = await launchBrowser(profile, headless);
    browser.onGone(() => {
      running = null;
    });
    await watchRequests(browser.root, content, fences);
    await refuseForeignPages(browser.root, fences, headless);
    return browser;
  }
  const browser = () => {
    running ??= launch().catch((error) => {
      running = null;
      throw error;
    });
    return running;
  };

  return {
    fences,
    /** Starts with the first call. */
    browser,
    web: createWebSession({
      cookies: options.cookies ?? browserCookies(browser),
      clock,
      async clearCache() {
        await withHiddenPage(await browser(), (session) => session.send('Network.clearBrowserCache'));
      },
      allowPermissions: (decision) => {
        decide = decision;
      },
    }),
    /** A browser wants to know beforehand, by origin, what a page may use. */
    async allowPermissions(url: string, window: AppWindow): Promise<void> {
      const { origin } = new URL(url);
      if (origin === 'null') return;
      const permissions = Object.entries(PERMISSIONS)
        .filter(([name]) => decide(name, window))
        .map(([, permission]) => permission);
      const { root } = await browser();
      await root.send('Browser.grantPermissions', { origin, permissions });
    },
    async close(): Promise<void> {
      const { close } = (await running?.catch(() => null)) ?? {};
      await close?.();
      if (isTemporary) await rm(profile, { recursive: true, force: true, maxRetries: 3 }).catch(() => {});
    },
  };
}

export type Partition = ReturnType<typeof createPartition>;
