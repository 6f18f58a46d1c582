import { expect, test } from 'vitest';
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
