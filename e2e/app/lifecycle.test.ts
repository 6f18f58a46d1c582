/*
 * These end-to-end tests start the application against a local service and check how it starts,
 * ends, crashes and comes back. A test acts on the process or its page, then reads what the
 * service recorded in `control` and what is left on disk or in the browser. `uploadedLogs` sees a
 * log once it has reached the service, whereas `messages` reads one still lying in the user data
 * folder, so the first serves after an end and the second during a run. The effects happen in
 * other processes, so `until` polls for those that have no promise to await.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { decode } from '@msgpack/msgpack';
import { expect, test } from 'vitest';
import type { SeenRequest } from '#local-service/http.ts';
import { startApp, until } from '../harness/app.ts';

type App = Awaited<ReturnType<typeof startApp>>;
type Log = { crashed: boolean; streamingSessionId: string | null; entries: { message: string }[] };

/**
 * Filters the recorded requests afresh on each call, so a later call also sees later uploads, in
 * the order in which they were recorded.
 */
const uploadedLogs = ({ control }: App): Log[] =>
  control.requests
    .filter(({ path }: SeenRequest) => path === '/api/desktop/logs')
    .map(({ body }) => body as Log);

/**
 * Returns only after the wait for the mod, so a test that kills or quits next does so during a
 * live and not during its start.
 */
async function goLive(): Promise<App> {
  const app = await startApp({ signedIn: true });
  await app.screen.press('Go LIVE');
  await app.screen.modConnected();
  return app;
}

/** What the running application has written about itself so far. */
async function messages(app: App): Promise<string[]> {
  // Takes the first log, which is the right one only while a single log lies there. With none, the
  // name becomes an empty string and the path is the folder itself, so the read rejects instead of
  // giving an empty list.
  const [name = ''] = await app.logsLeft();
  const log = decode(await readFile(join(app.userData, 'sessions', name))) as Log;
  return log.entries.map(({ message }) => message);
}

test('a second start brings the first window to the front and ends', async () => {
  const app = await startApp({ fullBrowser: true });
  await app.screen.sees('Welcome back');
  // A tab behind another one reports itself as hidden, which makes the order of the tabs readable
  // from inside the page.
  const isInFront = () => app.screen.page.evaluate(() => document.visibilityState === 'visible');
  const other = await app.screen.page.browser().newPage();
  await other.bringToFront();
  // Without this wait the check at the end could pass on the state from before the second start.
  await until('the other page in front', async () => !(await isInFront()));
  expect(await app.start().ended).toBe(0);
  await until('the window in front', isInFront);
});

test('the link of a second start reaches the page that is open', async () => {
  const app = await startApp();
  await app.screen.sees('Welcome back');
  const { page } = app.screen;
  await page.evaluate(() => {
    // The listener has to be there before the link is sent. It leaves the tokens on `window`,
    // where later calls of `evaluate` can find them.
    window.api.onResetPasswordDeepLink((tokens) => Object.assign(window, { tokens }));
  });
  // The end of the second process does not prove that the page has heard of the link yet, hence
  // the polling that follows.
  await app.start('kelvori://reset#access_token=a&refresh_token=r&type=recovery').ended;
  await until('the link', () => page.evaluate(() => 'tokens' in window));
  expect(await page.evaluate(() => Reflect.get(window, 'tokens'))).toEqual({
    accessToken: 'a',
    refreshToken: 'r',
  });
});

test('a start after a crash clears the cache, says so, and hands over the old log', async () => {
  const app = await goLive();
  await app.crash();
  // The killed process could not hand over its log, so the file is still there for the next start
  // to find.
  expect(await app.logsLeft()).toHaveLength(1);

  const again = await app.reopen();
  await again.sees('Go LIVE');
  await until('the old log', () => uploadedLogs(app).length === 1);
  expect(uploadedLogs(app)).toMatchObject([{ crashed: true }]);
  await app.quit();
  // The first upload belongs to the crashed run and the second to the run that has just quit,
  // which is the one that cleared the cache.
  const [, log] = uploadedLogs(app);
  expect(log?.crashed).toBe(false);
  expect(log?.entries.map(({ message }) => message)).toContain('Cleared HTTP cache after unclean shutdown');
});

test.each<[string, (app: App) => unknown]>([
  ['closing the window', ({ screen }) => screen.page.close()],
  [
    'quitting twice',
    ({ run }) => {
      // The second call follows at once, while the first end is still under way.
      run.quit();
      run.quit();
    },
  ],
])('%s while live closes the session and leaves nothing behind', async (_, end) => {
  const app = await goLive();
  await end(app);
  expect(await app.run.ended).toBe(0);
  expect(app.control.openSessions).toEqual([]);
  expect(uploadedLogs(app)).toMatchObject([{ crashed: false }]);
  expect(await app.logsLeft()).toEqual([]);
  expect(await app.browserRuns()).toBe(false);
});

test('a hanging service keeps neither the process nor the log of a proper end', async () => {
  const app = await goLive();
  // Holds back the answer to every request, so the exit code below can arrive only if the
  // application stops waiting by itself.
  const lift = app.control.fault('*', { hang: true });
  app.run.quit();
  expect(await app.run.ended).toBe(0);
  expect(await app.logsLeft()).toEqual([]);
  lift();
  // The fault is lifted first because a signed-in start needs answers from the service.
  await (await app.reopen()).sees('Go LIVE');
});

test('a start that comes while the application ends opens it again, with its link', async () => {
  const app = await startApp();
  await app.screen.sees('Welcome back');
  const { run } = app;
  // Keeps the end waiting for as long as it waits at all.
  const lift = app.control.fault('POST /api/presence/disconnect', { hang: true });
  run.quit();
  // The recorded request shows that the end has begun, and its held answer keeps that end open for
  // the starts below.
  await until('the end that has begun', () =>
    app.control.requests.some(({ path }) => path === '/api/presence/disconnect'),
  );
  const link = 'kelvori://reset#access_token=a&refresh_token=r&type=recovery';
  // Both late starts and the first run have to end with 0. The held request is released only after
  // that, so none of the three may depend on its answer.
  const starts = [app.start(link), app.start(), { ended: run.ended }];
  expect(await Promise.all(starts.map(({ ended }) => ended))).toEqual([0, 0, 0]);
  lift();
  // The application that runs now is not the process behind `run`, so the test connects to it and
  // later watches the browser to learn of its end.
  const again = await until('the application again', () => app.connect());
  await again.sees('New password');
  await again.page.close();
  await until('its end', async () => !(await app.browserRuns()));
});

test('a page that comes anew hears again whether a webhook game answers', async () => {
  const { screen, service } = await startApp();
  await screen.sees('Welcome back');
  const { page } = screen;
  // A reload or crash takes the listener and `heard` away with the old document. Each call
  // registers anew and starts the same watch again, so an answer sent only once per game would
  // leave the later calls waiting.
  const hearsOfIt = async () => {
    await until('the page', () => page.evaluate(() => 'api' in window));
    await page.evaluate((origin) => {
      window.api.onWebhookStatus((heard) => Object.assign(window, { heard }));
      return window.api.startWebhookWatch({ gameId: 'game', origin });
    }, service.origin);
    await until('the answer', () => page.evaluate(() => Reflect.get(window, 'heard')?.reachable));
  };
  await hearsOfIt();
  await page.reload();
  await hearsOfIt();
  // Listens before the crash is caused, since the load event could otherwise pass unnoticed.
  const loaded = new Promise((resolve) => page.once('load', resolve));
  // The process that would answer this command dies of it, so nothing waits for the answer and a
  // rejection is swallowed.
  (await page.createCDPSession()).send('Page.crash').catch(() => {});
  await loaded;
  await hearsOfIt();
});

test('a page whose process dies comes back while the live goes on, but not for ever', async () => {
  const app = await goLive();
  const { page } = app.screen;
  // Runs in each new document before the page's own scripts, so it keeps the hash as it was at
  // loading even if the page changes it afterwards.
  await page.evaluateOnNewDocument(() => {
    Object.assign(window, { firstHash: location.hash });
  });
  const kill = async () => {
    const session = await page.createCDPSession();
    session.send('Page.crash').catch(() => {});
  };
  // Three crashes are each followed by a fresh page; the fourth, below, is not.
  for (let crash = 1; crash <= 3; crash++) {
    await kill();
    await until('the fresh page', () => page.evaluate(() => 'firstHash' in window));
    expect(await page.evaluate(() => decodeURIComponent(Reflect.get(window, 'firstHash')))).toContain(
      '"reason":"crashed"',
    );
    // Removes the mark so that the next round cannot mistake the page it is about to kill for the
    // fresh one.
    await page.evaluate(() => Reflect.deleteProperty(window, 'firstHash'));
  }
  await kill();
  // The page is dead and cannot be asked, so the word about it is read from the log on disk.
  await until('the word about it', async () =>
    (await messages(app)).includes('Main window renderer keeps crashing; not reloading again'),
  );

  // The session is still open and a gift still reaches the mod, although no page is alive to pass
  // it on.
  expect(app.control.openSessions).toHaveLength(1);
  const { commands } = app.control.mod('game-skyward-isles');
  app.control.relay.gift('Rose');
  await until('the gift in the game', () => commands.some(({ code }) => code === 'spawn_gulls'));
});
