/*
 * Runs the shared runtime contract against Chromium, then tests what belongs to this runtime: its
 * question and file windows, titles, clipboard, focus, and how it starts and ends. Most tests use
 * the one runtime from beforeAll and reach its windows from outside through findPage. Those that
 * kill a browser or need other launch settings start an app or browser of their own, so the shared
 * one stays alive for the rest.
 */
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'puppeteer-core';
import puppeteer from 'puppeteer-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { launchBrowser } from '#runtime/chromium/browser.ts';
import { createChromium } from '#runtime/chromium/index.ts';
import type { Tools } from '#runtime/testing/contract.ts';
import { contract } from '#runtime/testing/contract.ts';
import { startElsewhere } from '#runtime/testing/elsewhere.ts';
import { steerPages } from '#runtime/testing/steered-pages.ts';
import { startApp, until } from '../harness/app.ts';
import { press as pressIn } from '../harness/dialogs.ts';
import { buildForContract } from '../harness/runtime-build.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

let folder = '';
let tools: Tools;

beforeAll(async () => {
  const built = await buildForContract();
  folder = built.folder;
  // Set before the runtime is created, because the port is chosen when the browser starts. With 0
  // Chromium picks a free port and writes it to DevToolsActivePort, where findPage reads it.
  vi.stubEnv('KVR_DEV_DEBUGGING_PORT', '0');
  const runtime = createChromium({
    userData: join(folder, 'user-data'),
    resources: folder,
    bridgeFile: built.bridgeFile,
    headless: !process.env.DISPLAY,
    endProcess: () => {},
  });
  await runtime.ready();
  tools = {
    runtime,
    pages: await steerPages(runtime, built.bridgeFile),
    server: await startElsewhere(),
  };
});

afterAll(async () => {
  await tools.runtime.exit(0);
  await tools.pages.remove();
  tools.server.stop();
  // Files of the profile can still be busy just after the browser has ended, so removal is tried
  // again.
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
});

for (const [duty, check] of Object.entries(contract)) test(duty, () => check(tools));

/** The window of this title, as its user sees it. */
async function findPage(title: string): Promise<Page> {
  const file = await readFile(join(folder, 'user-data', 'browser', 'DevToolsActivePort'), 'utf8');
  const [port] = file.split('\n');
  // A null viewport keeps the window's real size; otherwise puppeteer would impose its own
  // default.
  const browser = await puppeteer.connect({ browserURL: `http://127.0.0.1:${port}`, defaultViewport: null });
  return until(`the window "${title}"`, async () => {
    for (const page of await browser.pages()) if ((await page.title()) === title) return page;
    return null;
  });
}
const press = (page: Page, name: string) => pressIn(page, `::-p-aria([name="${name}"])`);

test('a question is answered in a window of its own', async () => {
  const question = {
    message: 'It <b>stays</b> undone.',
    buttons: ['Stop', 'Go on'],
    defaultButton: 0,
    cancel: 1,
  };
  const ask = (title: string) => tools.runtime.ask({ title, ...question });

  const stopping = ask('Stop?');
  const page = await findPage('Stop?');
  // innerText must show the tags as typed characters. Had the message been taken as HTML, they
  // would be missing here.
  expect(await page.$eval('p', (text) => text.innerText)).toBe(question.message);
  await press(page, 'Stop');
  expect(await stopping).toBe(0);

  const closing = ask('Really?');
  await (await findPage('Really?')).close();
  // Closing the window counts as the cancel button, index 1. The default button is 0, so the two
  // can't be mixed up.
  expect(await closing).toBe(1);
});

test('files are chosen in a window of its own', async () => {
  const pictures = join(folder, 'pictures');
  await mkdir(join(pictures, 'old'), { recursive: true });
  for (const name of ['a.png', 'b.txt', 'old/c.png']) await writeFile(join(pictures, name), '');
  const choice = { defaultPath: pictures, filters: [{ name: 'Pictures', extensions: ['png'] }] };

  const picking = tools.runtime.chooseFiles({ title: 'One picture', ...choice });
  const page = await findPage('One picture');
  await page.waitForSelector('li');
  // Folders are listed before files and in spite of the filter, which hides only b.txt.
  expect(await page.$$eval('li', (rows) => rows.map((row) => row.textContent))).toEqual([
    '..',
    'old',
    'a.png',
  ]);
  // The text is added to the path already in the field, so Enter leads into the folder old below
  // pictures.
  await page.type('input', '/old');
  await page.keyboard.press('Enter');
  await press(page, 'c.png');
  await press(page, 'Choose');
  expect(await picking).toEqual([join(pictures, 'old', 'c.png')]);

  const folders = tools.runtime.chooseFiles({ title: 'A folder', defaultPath: pictures, folders: true });
  await press(await findPage('A folder'), 'Choose');
  // With folders set, Choose without a selection returns the folder being shown.
  expect(await folders).toEqual([pictures]);
});

test('a window keeps its title, and its text reaches the clipboard', async () => {
  const { window, run } = await tools.pages.open({ title: 'Capture this', fixedTitle: true });
  await run(`void (document.title = 'Something else')`);
  // Finding the window by its first title proves that the page's own change didn't reach it.
  const page = await findPage('Capture this');
  await page.evaluate(() => document.body.append(document.createElement('textarea')));
  await page.focus('textarea');
  await tools.runtime.writeClipboard('“ü” & 2\nlines');
  // A simulated key press alone doesn't paste; the editing command has to be sent along with it.
  await page.keyboard.press('v', { commands: ['paste'] });
  expect(await page.$eval('textarea', ({ value }) => value)).toBe('“ü” & 2\nlines');
  window.close();
});

test('a window has no page to go back to before its first one', async () => {
  const { window, run } = await tools.pages.open({ title: 'The first page', fixedTitle: true });
  await expect.poll(() => run('history.length')).toBe(1);
  window.close();
});

test('the focus of a page is told as its window’s', async () => {
  const { window, run } = await tools.pages.open();
  // The listener is added before the event is sent, or the event could pass unheard and the test
  // would wait forever.
  const focused = new Promise((resolve) => tools.runtime.on('focus', resolve));
  // Without a display every window counts as focused from its beginning.
  await run(`void dispatchEvent(new Event('focus'))`);
  expect(await focused).toBe(window);
  window.close();
});

/** The process of the browser that shows the application. */
async function browserOf({ screen }: Awaited<ReturnType<typeof startApp>>): Promise<number> {
  // Chromium runs several processes, and only the one of type browser takes all the others down
  // with it.
  const session = await screen.page.browser().target().createCDPSession();
  const { processInfo } = await session.send('SystemInfo.getProcessInfo');
  return processInfo.find(({ type }) => type === 'browser')?.id ?? 0;
}

test('a browser that dies ends the application as a closed window does', async () => {
  const app = await liveDesk();
  await app.goLive();
  expect(app.control.openSessions).toHaveLength(1);
  process.kill(await browserOf(app), 'SIGKILL');
  // Even a killed browser must give exit code 0 and leave no open session behind, just as closing
  // the window would.
  expect(await app.run.ended).toBe(0);
  expect(await app.logsLeft()).toEqual([]);
  expect(app.control.openSessions).toEqual([]);
  await (await app.reopen()).sees('Skyward Isles');
});

// Windows has no SIGSTOP, which this test needs to freeze the browser.
test.skipIf(process.platform === 'win32')(
  'a start gets past the browser that a killed run has left',
  async () => {
    const app = await startApp({ fullBrowser: true });
    // Only a browser that hangs outlives its pipe.
    process.kill(await browserOf(app), 'SIGSTOP');
    // The browser is frozen before the app crashes, so it can't close by itself and is still there
    // when the app starts again.
    await app.crash();
    await (await app.reopen()).sees('Welcome back');
  },
);

test('a page stores things below any home folder, whatever the system’s locale', async () => {
  vi.stubEnv('LC_ALL', 'C');
  // The folder name has letters outside ASCII, which the C locale set above doesn't cover. A
  // separate browser is launched because a running one wouldn't notice the changed environment.
  const browser = await launchBrowser(join(folder, 'Jörg Müller'), true);
  const page = await browser.openPage();
  await page.goto(tools.server.origin);
  const opened = page.evaluate(
    () =>
      new Promise((resolve) => {
        // Opening a database makes the browser write below the profile folder, so it fails if that
        // path can't be used.
        indexedDB.open('things').onsuccess = () => resolve('opened');
      }),
  );
  expect(await opened).toBe('opened');
  await browser.close();
});

test('a browser opens no debugging port unless a developer asks for one', async () => {
  // Replaces the 0 set in beforeAll; an empty value counts as not asking for a port.
  vi.stubEnv('KVR_DEV_DEBUGGING_PORT', '');
  const profile = join(folder, 'plain');
  const browser = await launchBrowser(profile, true);
  // Listed while the browser is still running, since closing it might remove the very file in
  // question.
  const files = await readdir(profile);
  await browser.close();
  expect(files).not.toContain('DevToolsActivePort');
});
