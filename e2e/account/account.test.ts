import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { FRESH_LOGIN, SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';
import { answerQuestion } from '../harness/dialogs.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';

const emailOf = ({ page }: Screen): Promise<string | null> =>
  page.evaluate(async () => {
    const me = await window.api.getMe();
    return me.ok ? me.data.user.email : null;
  });

/** Counts what the main process pushes from now on. */
const countExpiries = ({ page }: Screen) =>
  page.evaluate(() => {
    Object.assign(window, { expiries: 0 });
    window.api.onSessionExpired(() => Reflect.set(window, 'expiries', Reflect.get(window, 'expiries') + 1));
  });
const expiries = ({ page }: Screen): Promise<number> => page.evaluate(() => Reflect.get(window, 'expiries'));

test('whoever signs up stays signed in across starts, until they log out', async () => {
  const { control, screen, quit, reopen } = await startApp();
  await screen.sees('Welcome back');
  const email = 'new@kelvori.example';
  await screen.page.evaluate((email) => window.api.signUp({ email, password: 'long enough' }), email);
  await quit();

  const again = await reopen();
  await until('the new streamer', async () => (await emailOf(again)) === email);
  // Out of reach of the service, a log-out holds all the same.
  await control.offline(true);
  expect(await again.page.evaluate(() => window.api.logout())).toMatchObject({ code: 'NETWORK_ERROR' });
  await quit();
  await control.offline(false);
  await (await reopen()).sees('Welcome back');
});

test('an account check that is under way during a log-out signs nobody in again', async () => {
  const { control, screen, hold } = await startAppOnLine();
  await screen.logIn();
  await screen.sees('Skyward Isles');
  await countExpiries(screen);
  const count = (path: string) => control.requests.filter((request) => request.path === path).length;
  const release = hold('GET /api/me');
  const before = count('/api/me');
  const check = emailOf(screen);
  await until('the account check', () => count('/api/me') > before);
  await screen.page.evaluate(() => window.api.logout());
  const beats = count('/api/presence/heartbeat');
  release();
  expect(await check).toBeNull();
  expect(count('/api/presence/heartbeat')).toBe(beats);
  expect(await expiries(screen)).toBe(0);
});

test('a link hands over another account only when the streamer agrees', async () => {
  const { control, screen, start, userData } = await startApp();
  await screen.logIn();
  await screen.sees('Skyward Isles');
  const token = control.token(FRESH_LOGIN.email);
  const follow = () => start(`kelvori://impersonate?token=${token}`).ended;

  await follow();
  await answerQuestion(screen, 'Switch account?', 'Cancel');
  expect(await emailOf(screen)).toBe(SEEDED_LOGIN.email);
  await follow();
  await answerQuestion(screen, 'Switch account?', 'Switch account');
  await until('the other account', async () => (await emailOf(screen)) === FRESH_LOGIN.email);

  const folder = join(userData, 'sessions');
  for (const name of await readdir(folder)) {
    expect(await readFile(join(folder, name), 'latin1')).not.toContain(token);
  }
});
