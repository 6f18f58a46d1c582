/*
 * Takes a signed-in streamer live and then breaks the service, the network or the sign-in, to see
 * what the application reports and what keeps running. `goLive` prepares each test: it connects
 * the mod and leaves two records on the page's window, the pushed connection states and a count of
 * expired sessions. The tests compare those pushes with the direct answers of `tryNow`, and use
 * `giftArrives` to prove that gifts still reach the game.
 */
import { expect, test } from 'vitest';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';

const GAME = 'game-skyward-isles';

/** The streamer asks again, and is told how the service is. */
const tryNow = ({ page }: Screen) => page.evaluate(() => window.api.retryConnection());
const pushed = ({ page }: Screen) => page.evaluate(() => Reflect.get(window, 'statuses'));

async function goLive() {
  const app = await startApp({ signedIn: true });
  const { screen } = app;
  await screen.press('Go LIVE');
  await screen.modConnected();
  // The listeners start once the mod is connected, so earlier changes are not in the records. Both
  // live on the window, and a page reload would lose them.
  await screen.page.evaluate(() => {
    const statuses: unknown[] = [];
    Object.assign(window, { statuses, expiries: 0 });
    window.api.onConnectionStatus((status) => statuses.push(status.state));
    window.api.onSessionExpired(() => Reflect.set(window, 'expiries', Reflect.get(window, 'expiries') + 1));
  });
  const { commands } = app.control.mod(GAME);
  const giftArrives = async () => {
    // Counting first keeps a command from an earlier gift from passing for this one.
    const before = commands.length;
    app.control.relay.gift('Rose');
    await until('the gift in the game', () => commands.length > before);
  };
  return { ...app, giftArrives };
}

test('the streamer is told when the service fails and when it is back, and gifts go on', async () => {
  const { control, screen, giftArrives } = await goLive();
  const lift = control.fault('/api/*', { code: 'SERVICE_UNAVAILABLE' });
  // One failed beat is no trouble yet, and the application sends some of its own.
  await until('the trouble', async () => (await tryNow(screen)).state === 'degraded');
  expect(await tryNow(screen)).toMatchObject({ state: 'degraded', cause: 'server' });
  await giftArrives();
  lift();
  expect(await tryNow(screen)).toEqual({ state: 'ok' });
  // The retries were answered 'degraded' at least twice, yet it was pushed once: only a change of
  // state is pushed.
  expect(await pushed(screen)).toEqual(['degraded', 'ok']);

  await control.offline(true);
  await until('the outage', async () => (await tryNow(screen)).state === 'degraded');
  expect(await tryNow(screen)).toMatchObject({ state: 'degraded', cause: 'net' });
  await control.offline(false);
  await until('the service', async () => (await tryNow(screen)).state === 'ok');
});

test('a sign-in that expires while live leaves the stream running with its flags', async () => {
  const { control, screen, giftArrives } = await goLive();
  const flags = () => screen.page.evaluate(async () => (await window.api.getFeatureFlags()).revision);
  const served = await flags();
  expect(served).not.toBe('defaults');

  const expiries = () => screen.page.evaluate(() => Reflect.get(window, 'expiries'));
  // The fault refuses as many heartbeats as `times` says. With 1, the first try is refused and the
  // second gets through, so nothing expires; with 2, both are refused in a row and the sign-in
  // counts as expired.
  const beatTwice = async (times: number) => {
    control.fault('POST /api/presence/heartbeat', { code: 'UNAUTHORIZED', times });
    await tryNow(screen);
    await tryNow(screen);
  };
  await beatTwice(1);
  expect(await expiries()).toBe(0);
  await beatTwice(2);
  await until('the expiry', async () => (await expiries()) === 1);
  await screen.sees('Log in again to continue');
  await giftArrives();
  // The same revision as before the expiry shows that the flags were not reset under a running
  // stream. They fall back to 'defaults' only after the disconnect below.
  expect(await flags()).toBe(served);

  await screen.page.evaluate(() => window.api.disconnectFromLive());
  expect(await flags()).toBe('defaults');
});

test('a log-out while live ends the session on the service first', async () => {
  const { control, screen } = await goLive();
  expect(await screen.page.evaluate(() => window.api.logout())).toMatchObject({ ok: true });
  // Read straight after the log-out has answered, with no waiting, so the session must have been
  // closed by then.
  expect(control.openSessions).toEqual([]);
});
