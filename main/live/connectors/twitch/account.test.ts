import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createTwitchAccount } from './account.ts';

const outside = { twitch: { identityUrl: 'http://id.example' } };
const reversed = (text: string) => [...text].reverse().join('');
const cipher = {
  encrypt: (text: string) => Buffer.from(reversed(text)),
  decrypt: (bytes: Uint8Array) => reversed(Buffer.from(bytes).toString()),
};
const refusal = (message: string, status = 400) => Response.json({ status, message }, { status });
const pending = () => refusal('authorization_pending');

/** Twitch's identity service; each polled answer is used once, then the streamer has approved. */
async function account({ polls = [] as (() => Response)[], encrypted = true, expiresIn = 3600 } = {}) {
  const userDataDir = await mkdtemp(join(tmpdir(), 'kelvori-twitch-'));
  onTestFinished(() => rm(userDataDir, { recursive: true }));
  const clock = virtualClock();
  const polledAt: number[] = [];
  const began = clock.now();
  let issued = 0;
  let renewals = 0;
  /** What a renewal waits for. */
  const renewing = { gate: Promise.resolve() };
  const token = () => {
    issued += 1;
    const tokens = { access_token: `access-${issued}`, refresh_token: `refresh-${issued}` };
    return Response.json({ ...tokens, expires_in: expiresIn, scope: 'user:read:chat bits:read' });
  };
  const ask = async (input: unknown, { body = '' }: { body?: string } = {}): Promise<Response> => {
    const path = new URL(String(input)).pathname;
    const form = new URLSearchParams(body);
    if (path === '/oauth2/device') {
      const codes = { device_code: 'device', user_code: 'ABCD', verification_uri: 'http://twitch.example' };
      return Response.json({ ...codes, expires_in: 1800, interval: 5 });
    }
    if (path === '/oauth2/validate') return Response.json({ user_id: '1', login: 'mira' });
    if (form.get('grant_type') === 'refresh_token') {
      renewals += 1;
      await renewing.gate;
      return form.get('refresh_token') === `refresh-${issued}` ? token() : refusal('Invalid refresh token');
    }
    polledAt.push((clock.now() - began) / 1000);
    return (polls.shift() ?? token)();
  };
  const open = () =>
    createTwitchAccount({
      outside,
      userDataDir,
      cipher: encrypted ? cipher : null,
      clock,
      log: () => {},
      fetch: ask as typeof fetch,
    });
  const opened = open();
  const status = async () => (await opened.signIn.getStatus()).state;
  return { ...opened, open, clock, status, polledAt, renewing, userDataDir, renewals: () => renewals };
}

test('a sign-in is polled as Twitch wishes, through a lost network, until the streamer has approved', async () => {
  const { signIn, clock, status, polledAt } = await account({
    polls: [
      pending,
      () => refusal('slow_down'),
      () => {
        throw new TypeError('fetch failed');
      },
      () => refusal('slow down'),
    ],
  });
  await signIn.start('app');
  expect(await status()).toBe('pending');
  await clock.advance(60_000);
  expect(polledAt).toEqual([5, 10, 20, 30, 45]);
  await expect.poll(() => signIn.getStatus()).toEqual({ state: 'connected', login: 'mira' });
});

test.each([
  ['access_denied', { state: 'denied' }],
  ['invalid device code', { state: 'expired' }],
  ['Invalid Client', { state: 'error', message: 'Twitch device token poll failed: invalid client' }],
])('%s ends a sign-in', async (message, outcome) => {
  const { signIn, clock } = await account({ polls: [() => refusal(message)] });
  await signIn.start('app');
  await clock.advance(5000);
  expect(await signIn.getStatus()).toEqual(outcome);
});

test('a code that nobody has typed runs out', async () => {
  const { signIn, clock, status, polledAt } = await account({ polls: Array(1000).fill(pending) });
  await signIn.start('app');
  await clock.advance(3_600_000);
  expect(await status()).toBe('expired');
  expect(polledAt.at(-1)).toBe(1795);
});

test('the account is there after a restart, encrypted', async () => {
  const { signIn, clock, status, open, userDataDir } = await account();
  await signIn.start('app');
  await clock.advance(5000);
  await expect.poll(status).toBe('connected');
  expect(await open().signIn.getStatus()).toEqual({ state: 'connected', login: 'mira' });
  await writeFile(join(userDataDir, 'twitch-auth.json'), '{"encrypted":"?"}');
  expect(await open().signIn.getStatus()).toEqual({ state: 'disconnected' });
});

test('without encryption nothing is written, and the account lasts until the end', async () => {
  const { signIn, clock, status, open, userDataDir } = await account({ encrypted: false });
  await signIn.start('app');
  await clock.advance(5000);
  await expect.poll(status).toBe('connected');
  expect(await readdir(userDataDir)).toEqual([]);
  expect(await open().signIn.getStatus()).toEqual({ state: 'disconnected' });
});

async function connected(options = {}) {
  const twitch = await account(options);
  await twitch.signIn.start('app');
  await twitch.clock.advance(5000);
  await expect.poll(twitch.status).toBe('connected');
  return twitch;
}

test('a token is renewed in its last minute, once for everybody who asks', async () => {
  const { tokens, clock, renewals } = await connected();
  await clock.advance(3_539_000);
  expect((await tokens.currentToken()).accessToken).toBe('access-1');
  await clock.advance(1000);
  const all = await Promise.all(Array.from({ length: 10 }, () => tokens.currentToken()));
  expect(new Set(all.map(({ accessToken }) => accessToken))).toEqual(new Set(['access-2']));
  expect(renewals()).toBe(1);
  expect(all[0]).toMatchObject({ userId: '1', login: 'mira' });
});

test('an account that is disconnected during a renewal stays disconnected', async () => {
  const { signIn, tokens, status, open, renewing } = await connected();
  let renew = () => {};
  renewing.gate = new Promise((resolve) => (renew = resolve));
  const renewed = tokens.renewedToken().catch((error: Error) => error.message);
  await signIn.disconnect();
  renew();
  expect(await renewed).toContain('Twitch account not connected');
  expect(await status()).toBe('disconnected');
  expect(await open().signIn.getStatus()).toEqual({ state: 'disconnected' });
});

test('a sign-in that is called off while its last answer is on the way leaves no account', async () => {
  const { signIn, clock, status } = await account({
    polls: [
      () => {
        void signIn.disconnect();
        return Response.json({ access_token: 'late', refresh_token: 'late', expires_in: 3600 });
      },
    ],
  });
  await signIn.start('app');
  await clock.advance(60_000);
  expect(await status()).toBe('disconnected');
});

test('an account whose file stays is not reported as gone', async () => {
  const { signIn, status, userDataDir } = await connected();
  const file = join(userDataDir, 'twitch-auth.json');
  await rm(file);
  // A folder in the file's place can't be deleted as a file.
  await mkdir(file);
  await expect(signIn.disconnect()).rejects.toThrow();
  expect(await status()).toBe('connected');
});
