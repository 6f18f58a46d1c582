/*
 * Plays an update through its outcomes: installed, vanished before the install, and refused.
 * `withUpdate` starts a signed-in desk with a scripted updater and waits for the download, and the
 * tests then ask for the install through the page. Where the application restarts, `openedAgain`
 * connects to the new process, which the test has to close itself.
 */
import { expect, test } from 'vitest';
import type { SeenRequest } from '#local-service/http.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';

/** The application with a downloaded update, and what its page was told on the way there. */
async function withUpdate(script: string) {
  const desk = await liveDesk({ env: { KVR_DEV_UPDATER: script } });
  // Also handed to the tests, because a download can be lost and has to be awaited a second time.
  const downloaded = () =>
    until('the downloaded update', async () => (await desk.ask('getAutoUpdateStatus')).downloadedVersion);
  await downloaded();
  return { ...desk, downloaded };
}

/** It runs on its own now: closing its window ends it. */
async function openedAgain({ connect }: Awaited<ReturnType<typeof liveDesk>>) {
  const screen = await until('the application again', connect);
  await screen.sees('Skyward Isles');
  return screen;
}

test('an update installs after everything was closed and stored', async () => {
  const desk = await withUpdate('installs');
  await desk.goLive(GAME);
  desk.control.relay.gift('Rose');
  // The gift has to reach the game before the install, so that there is an event to be stored on
  // the way out.
  await until('the gift in the game', () => desk.ran(GAME).length > 0);
  const { run, control } = desk;
  // The application ends during this call, so its answer may never come; the exit code is awaited
  // instead.
  void desk.ask('installUpdate').catch(() => {});
  expect(await run.ended).toBe(0);

  expect(control.openSessions).toEqual([]);
  const asked = (path: string) =>
    control.requests.filter((request: SeenRequest) => request.path.includes(path));
  // Exactly one request carries gift events and one carries the log, so the end neither loses them
  // nor sends them twice.
  expect(asked('/gift-events')).toHaveLength(1);
  expect(asked('/api/desktop/logs')).toMatchObject([{ body: { crashed: false } }]);
  const again = await openedAgain(desk);
  await again.page.close();
  await until('its end', async () => !(await desk.browserRuns()));
});

test('an installer that has vanished closes nothing, and is downloaded again', async () => {
  const desk = await withUpdate('vanishes');
  expect(await desk.ask('installUpdate')).toMatchObject({ ok: false, code: 'UPDATE_NOT_READY' });
  // A vanished installer is not a failed update: the version is forgotten, and no failure is
  // reported.
  expect(await desk.ask('getAutoUpdateStatus')).toMatchObject({
    updateFailed: false,
    downloadedVersion: null,
  });
  // Going live still works, which shows that the refused install has not begun to close the
  // application.
  expect(await desk.goLive(GAME)).toMatchObject({ ok: true });
  await desk.downloaded();
});

test('after a refused install the application is there again, and says so', async () => {
  const desk = await withUpdate('refuses');
  const { run } = desk;
  void desk.ask('installUpdate').catch(() => {});
  // The old process ends properly even though the install is refused, and the message appears in
  // the one that follows.
  expect(await run.ended).toBe(0);
  const again = await openedAgain(desk);
  await again.sees("The update couldn't be installed.");
  await again.page.close();
  await until('its end', async () => !(await desk.browserRuns()));
});
