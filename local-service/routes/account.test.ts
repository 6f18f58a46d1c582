import { expect, test } from 'vitest';
import { DAY_MS, MINUTE_MS } from '#shared/clock.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { SEEDED_LOGIN, startLocalService } from '../index.ts';
import { startForTest } from '../testing/start.ts';

test('a log-in opens a session that ends with the log-out', async () => {
  const { call } = await startForTest();
  const login = await call('POST /auth/login', { ...SEEDED_LOGIN, rememberMe: true }, {});
  expect(login).toMatchObject({ ok: true, data: { user: { email: SEEDED_LOGIN.email } } });
  const cookie = login.headers.get('set-cookie')?.split(';')[0] ?? '';
  expect(login.headers.get('set-cookie')).toContain('HttpOnly');

  expect(await call('GET /me', undefined, { cookie })).toMatchObject({ ok: true });
  expect(await call('POST /auth/logout', {}, { cookie })).toMatchObject({ ok: true });
  expect(await call('GET /me', undefined, { cookie })).toMatchObject({
    status: 401,
    error: { code: 'UNAUTHORIZED' },
  });
});

test.each([
  { days: 1, rememberMe: false },
  { days: 30, rememberMe: true },
])('a sign-in for $days days doesn’t end in mid-stream', async ({ days, rememberMe }) => {
  const clock = virtualClock();
  const { call } = await startForTest({ clock });
  const logIn = async () => {
    const { headers } = await call('POST /auth/login', { ...SEEDED_LOGIN, rememberMe }, {});
    return { cookie: headers.get('set-cookie')?.split(';')[0] ?? '' };
  };
  const beat = (headers: { cookie: string }, tiktokState: string) =>
    call('POST /presence/heartbeat', { activity: '', tiktokState }, headers);
  const [streaming, idle] = [await logIn(), await logIn()];
  await clock.advance(days * DAY_MS - MINUTE_MS);
  expect((await beat(streaming, 'reconnecting')).headers.get('set-cookie')).toContain('Max-Age=86400');
  expect((await beat(idle, 'disconnected')).headers.get('set-cookie')).toBeNull();
  await clock.advance(MINUTE_MS);
  expect((await call('GET /me', undefined, streaming)).status).toBe(200);
  expect((await call('GET /me', undefined, idle)).status).toBe(401);
});

test('the eleventh wrong password within a quarter of an hour has to wait', async () => {
  const { call } = await startForTest();
  const wrong = () => call('POST /auth/login', { email: SEEDED_LOGIN.email, password: 'wrong' }, {});
  for (let count = 0; count < 10; count++) expect((await wrong()).error.code).toBe('INVALID_CREDENTIALS');
  expect(await wrong()).toMatchObject({
    status: 429,
    error: { code: 'RATE_LIMITED', message: expect.stringMatching(/Try again in \d+ seconds\./) },
  });
});

test('web pages elsewhere are refused', async () => {
  const { call, service } = await startForTest();
  const cookie = `dn_session=${service.control.token(SEEDED_LOGIN.email)}`;
  expect(await call('GET /me', undefined, { cookie, origin: 'https://elsewhere.example' })).toMatchObject({
    status: 403,
  });
});

test('accounts and sign-ins outlive a restart', async () => {
  const { service, folder } = await startForTest();
  const cookie = `dn_session=${service.control.token(SEEDED_LOGIN.email)}`;
  await service.stop();
  const again = await startLocalService({ folder, ports: 'free' });
  const response = await fetch(`${again.origin}/api/me`, { headers: { cookie } });
  await again.stop();
  expect(response.status).toBe(200);
});

test('the link for a new password works once and ends every sign-in', async () => {
  const { call, service } = await startForTest();
  const askForLink = async () => {
    await call('POST /auth/forgot-password', { email: SEEDED_LOGIN.email.toUpperCase() });
    const [, accessToken, refreshToken] =
      /access_token=(.+)&refresh_token=(.+)&type=recovery/.exec(service.control.mails.at(-1)?.text ?? '') ??
      [];
    return { accessToken, refreshToken, newPassword: 'another-stream' };
  };
  const [older, change] = [await askForLink(), await askForLink()];
  const login = { email: SEEDED_LOGIN.email, password: 'another-stream' };
  for (let count = 0; count < 10; count++) await call('POST /auth/login', login, {});
  expect((await call('POST /auth/reset-password', change)).ok).toBe(true);
  expect((await call('GET /me')).status).toBe(401);
  for (const used of [change, older]) {
    expect((await call('POST /auth/reset-password', used)).error.code).toBe('RESET_FAILED');
  }
  expect((await call('POST /auth/login', login, {})).ok).toBe(true);
});

test('a sign-up doesn’t tell whether the address is known, and changes nothing then', async () => {
  const { call } = await startForTest();
  const answers = [];
  for (const email of ['new@example.com', SEEDED_LOGIN.email]) {
    answers.push(await call('POST /auth/signup', { email, password: 'something-else' }, {}));
  }
  expect(answers.map(({ status, data }) => [status, Object.keys(data.user)])).toEqual([
    [200, Object.keys(answers[0]?.data.user)],
    [200, Object.keys(answers[0]?.data.user)],
  ]);
  expect((await call('POST /auth/login', SEEDED_LOGIN, {})).ok).toBe(true);
});
