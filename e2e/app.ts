/*
 * Starts a local service and the built application for one test, and connects to the application's
 * window with puppeteer. `startApp` gives the service a fresh folder, points the application at
 * its address, and returns a `Screen` with functions to quit and reopen. `Screen` rests on
 * `until`, which polls, since the page changes in its own time. Everything started here is ended
 * when the test finishes.
 */
import type { ChildProcess } from 'node:child_process';
import { spawn } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import puppeteer from 'puppeteer-core';
import { onTestFinished } from 'vitest';
import type { LocalServiceOptions } from '#local-service/index.ts';
import { SEEDED_LOGIN, startLocalService } from '#local-service/index.ts';

const build = process.env.KELVORI_BUILD;

/**
 * Looks every 50 ms and returns the first truthy result, so 0, an empty text and false all mean
 * "not yet". A rejected promise means the same, but an error thrown directly by `look` ends the
 * wait. The deadline is checked after a look, so there is at least one.
 */
export const until = async <T>(
  what: string,
  look: () => Promise<T> | T,
  limitMs = 20_000,
): Promise<NonNullable<T>> => {
  const deadline = Date.now() + limitMs;
  for (;;) {
    const found = await Promise.resolve(look()).catch(() => null);
    if (found) return found;
    if (Date.now() > deadline) throw new Error(`Waited in vain for ${what}`);
    await new Promise((resolve) => setTimeout(resolve, 50));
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
    await button.click();
  };

  async logIn({ email, password } = SEEDED_LOGIN): Promise<void> {
    await this.sees('Welcome back');
    await this.page.type('input[autocomplete=email]', email);
    await this.page.type('input[autocomplete=current-password]', password);
    await this.page.keyboard.press('Enter');
  }
}

/** A service of the test's own, and the real application beside it. */
export async function startApp({
  env,
  ...options
}: Partial<LocalServiceOptions> & { env?: NodeJS.ProcessEnv } = {}) {
  if (!build) throw new Error('These tests run with `npm test`, which builds the application first.');
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-e2e-'));
  // Comes before the application, which needs its address. The test's own options stand last and
  // replace these defaults.
  const service = await startLocalService({
    folder: join(folder, 'service'),
    ports: 'free',
    practice: false,
    ...options,
  });
  const userData = join(folder, 'user-data');
  let child: ChildProcess | undefined;

  // Serves the first start and every reopening. The folder for user data stays the same, so what
  // the application stored there is found again.
  async function open(): Promise<Screen> {
    const started = spawn(process.execPath, [join(build ?? '', 'main', 'main.js')], {
      env: {
        ...process.env,
        DUNMOSS_API_URL: service.origin,
        KVR_DEV_USER_DATA_DIR: userData,
        DISPLAY: '',
        ...env,
      },
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    child = started;
    // Settles once: an exit before the announcement fails the start, while a later one changes
    // nothing here.
    await new Promise<void>((resolve, reject) => {
      started.stdout?.on('data', (chunk) => String(chunk).includes('is open') && resolve());
      started.once('exit', (code) => reject(new Error(`The application ended with ${code}`)));
    });
    // Chromium writes its debugging port on the first line of this file, hence the split.
    const [port] = (await readFile(join(userData, 'browser', 'DevToolsActivePort'), 'utf8')).split('\n');
    const browser = await puppeteer.connect({
      browserURL: `http://127.0.0.1:${port}`,
      defaultViewport: null,
    });
    const target = await browser.waitForTarget((found) => found.type() === 'page');
    const page = await target.page();
    if (!page) throw new Error('The application has no window');
    return new Screen(page);
  }

  async function quit(): Promise<void> {
    // Nothing to do before a first start, or when the child already has an exit code, so the
    // clean-up can follow a test that quit by itself.
    if (!child || child.exitCode !== null) return;
    // Listens before the signal is sent, so that a quick exit isn't missed.
    const ended = new Promise((resolve) => child?.once('exit', resolve));
    child.kill('SIGTERM');
    await ended;
  }

  // Registered before the application opens, so a failed start is cleaned up too. The application
  // goes first, then its service, then the folder both write to.
  onTestFinished(async () => {
    await quit();
    await service.stop();
    await rm(folder, { recursive: true, force: true });
  });
  return { service, control: service.control, userData, screen: await open(), reopen: open, quit };
}
