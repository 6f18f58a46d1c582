import { spawn } from 'node:child_process';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import puppeteer from 'puppeteer-core';
import { onTestFinished } from 'vitest';
import type { LocalService, LocalServiceOptions } from '#local-service/index.ts';
import { SEEDED_LOGIN, startLocalService } from '#local-service/index.ts';
import { cookieFile } from '#runtime/chromium/cookie-file.ts';
import { findHeadlessShell } from '#runtime/chromium/find-browser.mjs';
import { closeLeftover } from '#runtime/chromium/leftover.ts';
import { realClock } from '#shared/clock.ts';

const { KELVORI_BUILD: quietBuild, KELVORI_WHOLE_BUILD: wholeBuild } = process.env;
const lightBrowser = process.env.KELVORI_BROWSER ?? findHeadlessShell();
const NEVER = Number.MAX_SAFE_INTEGER;
/** Looks grow rarer, since they take processor time from what they wait for. */
const LOOK = { firstMs: 50, growth: 1.25, lastMs: 200 };

export const until = async <T>(
  what: string,
  look: () => Promise<T> | T,
  limitMs = 20_000,
): Promise<NonNullable<T>> => {
  const deadline = Date.now() + limitMs;
  for (let pauseMs = LOOK.firstMs; ; pauseMs = Math.min(pauseMs * LOOK.growth, LOOK.lastMs)) {
    const found = await Promise.resolve(look()).catch(() => null);
    if (found) return found;
    if (Date.now() > deadline) throw new Error(`Waited in vain for ${what}`);
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
  }
};

/** The page as its user sees it. */
export class Screen {
  constructor(readonly page: Page) {}

  text = (): Promise<string> => this.page.evaluate(() => document.body.innerText);
  sees = (text: string): Promise<unknown> =>
    until(`"${text}" on the page`, async () => (await this.text()).includes(text));
  press = async (name: string): Promise<void> => {
    const button = await until(`the button "${name}"`, () =>
      this.page.$(`::-p-aria([name="${name}"][role="button"])`),
    );
    await button.click().catch((error: Error) => {
      // A render replaced the button after it was found, so nothing was pressed.
      if (error.message.includes('Node is detached')) return this.press(name);
      throw error;
    });
  };
  /** The session is live, and the game's mod has accepted it. */
  modConnected = (): Promise<unknown> =>
    until('the mod to be connected', async () => {
      const status = await this.page.evaluate(() => window.api.getLiveStatus());
      return status.ok && status.data.state === 'connected' && status.data.modAuthState === 'ok';
    });

  /** Makes a game the live game on the home page, wherever its poster is. */
  async makeLive(game: string): Promise<void> {
    let arrow = 'Next games';
    await until(`${game} as the live game`, async () => {
      const found = await this.page.evaluate(
        (name, arrow) => {
          if (document.querySelector('[aria-label="Live game"] h1')?.textContent === name) return 'live';
          const row = document.querySelector('[aria-label="Your games"]');
          const pick = row?.querySelector<HTMLElement>(`button[title="${name}"] ~ button`);
          const turn = row?.querySelector<HTMLElement>(`[aria-label="${arrow}"]`);
          (pick ?? turn)?.click();
          return !pick && turn?.ariaDisabled ? 'end' : null;
        },
        game,
        arrow,
      );
      // With more room than at first the row has fewer pages, and the poster may stand on an earlier one.
      if (found === 'end') arrow = arrow === 'Next games' ? 'Previous games' : 'Next games';
      return found === 'live';
    });
  }

  async logIn({ email, password } = SEEDED_LOGIN): Promise<void> {
    await this.sees('Welcome back');
    await this.page.type('input[autocomplete=email]', email);
    await this.page.type('input[autocomplete=current-password]', password);
    await this.page.keyboard.press('Enter');
  }
}

/** The application's program, started once. */
export interface Run {
  /** Completes with the process. */
  ended: Promise<number | null>;
  /** Asks it to end in order. */
  quit(): void;
  signal(name: NodeJS.Signals): void;
}

async function browserProfiles(userData: string): Promise<string[]> {
  const partitions = join(userData, 'partitions');
  const names = await readdir(partitions).catch(() => []);
  return [join(userData, 'browser'), ...names.map((name) => join(partitions, name))];
}

export interface AppOptions extends Partial<LocalServiceOptions> {
  env?: NodeJS.ProcessEnv;
  /** Starts with the seeded account's cookie in place. */
  signedIn?: boolean;
  /** Sets the service up before the application's first request. */
  prepare?(service: LocalService, userData: string): void;
  /** For what the lighter headless shell lacks, such as windows that cover each other. */
  fullBrowser?: boolean;
  /** The system's language, which a first start takes. */
  locale?: string;
  /** Loads pages ahead in idle moments, as for a streamer. */
  idleWork?: boolean;
}

/** A service of the test's own, and the real application beside it. */
export async function startApp(wanted: AppOptions = {}) {
  const { env, signedIn, prepare, fullBrowser, locale = 'en-US', idleWork, ...options } = wanted;
  const build = idleWork ? wholeBuild : quietBuild;
  if (!build) throw new Error('These tests run with `npm test`, which builds the application first.');
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-e2e-'));
  const service = await startLocalService({
    folder: join(folder, 'service'),
    streamPageDir: join(build, 'stream-page'),
    ports: 'free',
    practice: false,
    ...options,
  });
  const userData = join(folder, 'user-data');
  const runs: Run[] = [];
  prepare?.(service, userData);
  if (signedIn) {
    const cookie = { name: 'dn_session', value: service.control.token(SEEDED_LOGIN.email), expiresAt: NEVER };
    const jar = cookieFile(join(userData, 'cookies.json'), realClock);
    await jar.write(env?.DUNMOSS_API_URL ?? service.origin, [cookie]);
  }

  /** Starts the program, whatever comes of it. */
  function start(...args: string[]): Run & { opened: Promise<void> } {
    const child = spawn(process.execPath, [join(build ?? '', 'main', 'main.js'), ...args], {
      env: {
        ...process.env,
        DUNMOSS_API_URL: service.origin,
        KVR_DEV_USER_DATA_DIR: userData,
        DISPLAY: '',
        WAYLAND_DISPLAY: '',
        KELVORI_ELECTRON: '',
        ...(lightBrowser && !fullBrowser && !env?.DISPLAY && { KELVORI_BROWSER: lightBrowser }),
        KVR_DEV_DEBUGGING_PORT: '0',
        KVR_DEV_LOCALE: locale,
        LANGUAGE: 'en_US',
        ...env,
      },
      stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
    });
    const ended = new Promise<number | null>((resolve) => child.once('exit', resolve));
    const opened = new Promise<void>((resolve, reject) => {
      child.stdout?.on('data', (chunk) => String(chunk).includes('is open in') && resolve());
      void ended.then((code) => reject(new Error(`The application ended with ${code}`)));
    });
    opened.catch(() => {});
    const run = {
      ended,
      opened,
      // A run that has ended already fails into the callback.
      quit: () => void child.send('quit', () => {}),
      signal: (name: NodeJS.Signals) => void child.kill(name),
    };
    runs.push(run);
    return run;
  }

  const browserPort = async () =>
    (await readFile(join(userData, 'browser', 'DevToolsActivePort'), 'utf8')).split('\n')[0];

  const connectBrowser = async () =>
    puppeteer.connect({ browserURL: `http://127.0.0.1:${await browserPort()}`, defaultViewport: null });

  async function connect(): Promise<Screen> {
    const browser = await connectBrowser();
    const target = await browser.waitForTarget((found) => found.url().includes('/index.html'));
    const page = await target.page();
    if (!page) throw new Error('The application has no window');
    return new Screen(page);
  }

  async function open(...args: string[]): Promise<Screen> {
    await start(...args).opened;
    return connect();
  }

  async function quit(): Promise<void> {
    for (const run of runs) run.quit();
    await Promise.all(runs.map((run) => run.ended));
  }

  onTestFinished(async () => {
    await quit();
    await Promise.all((await browserProfiles(userData)).map(closeLeftover));
    await service.stop();
    // The browser's last files come after its end.
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  });
  const screen = await open();
  const browserRuns = () =>
    connectBrowser().then(
      (browser) => browser.disconnect().then(() => true),
      () => false,
    );

  return {
    service,
    control: service.control,
    userData,
    screen,
    start,
    connect,
    reopen: open,
    quit,
    /** The run that was started last. */
    get run(): Run {
      return runs[runs.length - 1] as Run;
    },
    /** Logs that wait for a next start: there are none after a proper end. */
    logsLeft: () => readdir(join(userData, 'sessions')),
    /** Whether the browser that shows the windows is there. */
    browserRuns,
    /** The process is gone, and nobody was told. */
    async crash(): Promise<void> {
      const run = runs[runs.length - 1];
      run?.signal('SIGKILL');
      await run?.ended;
    },
  };
}
