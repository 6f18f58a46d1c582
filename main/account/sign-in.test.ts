/*
 * Runs the sign-in with real feature flags, legal documents and generation against a scripted
 * account service, while the heartbeat and the companions only record in `seen` what was asked of
 * them. Time is virtual: delays and limits pass only through `clock.advance`, and `settled` lets
 * pending work go on without moving the clock. Most races are built by holding a path, starting a
 * call, letting another overtake it and then releasing the path.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createSignInGeneration } from '../service/sign-in-generation.ts';
import { FeatureFlags } from './feature-flags.ts';
import { createLegalDocuments } from './legal-documents.ts';
import { createSignIn } from './sign-in.ts';
import { accountService, me, unauthorized, unreachable } from './testing/account-service.ts';

const credentials = { email: 'a', password: 'b' };

/**
 * Answers given here replace the default list of their path. The last answer of a list serves all
 * further requests, so one `unauthorized` at the end covers both a refusal and its confirmation.
 */
function signInWith(answers: Record<string, ApiResult[]> = {}) {
  const clock = virtualClock();
  const server = accountService({ '/api/me': [me], '/api/auth/login': [me], ...answers });
  const { service } = server;
  const flags = new FeatureFlags(service, clock);
  const seen = { beating: false, isLive: false, expired: 0, forgotten: 0, livesEnded: 0 };
  const signIn = createSignIn({
    service,
    catalogue: { setCatalogUser: () => {}, invalidateCatalogCache: () => {} },
    flags,
    legal: createLegalDocuments(service),
    heartbeat: {
      startHeartbeat() {
        seen.beating = true;
      },
      stopHeartbeat() {
        seen.beating = false;
      },
      isRunning: () => seen.beating,
    },
    generation: createSignInGeneration(),
    companions: {
      setLogUser: () => {},
      pushSessionExpired: () => void seen.expired++,
      isLive: () => seen.isLive,
      endLive: async () => void seen.livesEnded++,
      flushReports: async () => {},
      forgetSettings: () => void seen.forgotten++,
    },
    clock,
    log: () => {},
  });
  return { signIn, clock, server, flags, seen };
}

test('one refusal is a hiccup, two end the sign-in', async () => {
  const hiccup = signInWith({ '/api/me': [unauthorized, me] });
  const first = hiccup.signIn.getMe();
  // The second request goes out 5000 ms after the first refusal.
  await hiccup.clock.advance(5000);
  expect(await first).toEqual(me);
  expect(hiccup.server.hasCookie()).toBe(true);

  const ended = signInWith({ '/api/me': [me, unauthorized] });
  await ended.signIn.getMe();
  const second = ended.signIn.getMe();
  await ended.clock.advance(5000);
  expect(await second).toEqual(unauthorized);
  expect(ended.server.hasCookie()).toBe(false);
  // The live session goes on, since an expired sign-in keeps its owner; only a log-out or another
  // account ends it.
  expect(ended.seen).toMatchObject({ beating: false, expired: 1, livesEnded: 0 });
});

test('the window’s first account check gets the answer for which the start has asked, unless another sign-in came', async () => {
  const { signIn, clock, server } = signInWith({ '/api/me': [unreachable, me] });
  signIn.askAhead();
  await settled();
  // The prepared answer is handed out once, even when it is a failure. The next call sends the
  // second request.
  expect(await signIn.getMe()).toEqual(unreachable);
  expect(await signIn.getMe()).toEqual(me);
  expect(server.count('/api/me')).toBe(2);

  signIn.askAhead();
  await settled();
  // Replaced after the early check has its answer, so a refusal below proves that the log-out made
  // that answer void and a new request was sent.
  server.answers['/api/me'] = [unauthorized];
  await signIn.logout();
  const afterwards = signIn.getMe();
  await clock.advance(5000);
  expect(await afterwards).toEqual(unauthorized);
});

test('a log-out that the service never heard of still holds on this machine', async () => {
  const { signIn, server, seen } = signInWith({ '/api/auth/logout': [unreachable] });
  await signIn.login(credentials);
  expect(await signIn.logout()).toEqual(unreachable);
  expect(server.hasCookie()).toBe(false);
  // Each is 1 and not 2: the queued part of the log-out signs out again only if a log-in completed
  // in between.
  expect(seen).toMatchObject({ beating: false, livesEnded: 1, forgotten: 1 });
});

test.each<['logout' | 'adoptSession', string]>([
  ['logout', '/api/auth/logout'],
  ['adoptSession', '/api/auth/adopt-session'],
])('%s lets an edit that is on its way arrive first, within its limit', async (leave, path) => {
  const { signIn, clock, server } = signInWith({ [path]: [ok({ success: true })] });
  // The first round lets the edit finish just before the limit of 5000 ms, the second lets the
  // limit run out at 4999 + 1.
  for (const isStored of [true, false]) {
    await signIn.login(credentials);
    const store = server.hold('/api/edit');
    void server.service.post('/api/edit');
    // `logout` ignores both arguments. For `adoptSession` the callback asks for the account at
    // once, which ends its wait for the window, so that only the edit holds it up.
    const left = signIn[leave]('token', () => void signIn.getMe());
    // A hand-over has tried its link by then.
    await settled();
    // The dry run of a hand-over is counted already, and so are the requests of the first round;
    // hence the comparison with a count taken here.
    const before = server.count(path);
    await clock.advance(4999);
    expect(server.count(path)).toBe(before);
    if (isStored) store();
    else await clock.advance(1);
    await left;
    expect(server.count(path)).toBe(before + 1);
  }
});

test('a hand-over leaves the session alone until the window has let go of its account', async () => {
  const path = '/api/auth/adopt-session';
  const { signIn, clock, server } = signInWith({ [path]: [ok({ success: true })] });
  await signIn.login(credentials);
  const adopted = signIn.adoptSession('token', () => {});
  // One millisecond short of the limit of 2000 ms, so it is the account check below that lets the
  // hand-over go on, not the limit.
  await clock.advance(1999);
  // The dry run.
  expect(server.count(path)).toBe(1);
  void signIn.getMe();
  await adopted;
  expect(server.count(path)).toBe(2);
});

test.each(['/api/me', '/api/feature-flags'])(
  'an account check that a log-out has overtaken at %s signs nobody in',
  async (path) => {
    // `me` answers the check that is overtaken, `unauthorized` the one that is repeated after the
    // log-out.
    const { signIn, clock, server, seen } = signInWith({ '/api/me': [me, unauthorized] });
    // Held at `/api/me`, the check has no account yet. Held at the flags, it has already marked
    // the streamer as signed in and must still not start the heartbeat.
    const release = server.hold(path);
    const check = signIn.getMe();
    await settled();
    const loggedOut = signIn.logout();
    await clock.advance(5000);
    await loggedOut;
    release();
    expect(await check).toEqual(unauthorized);
    // Nothing has expired: the repeated check is refused when nobody is signed in any more.
    expect(seen).toMatchObject({ beating: false, expired: 0 });
  },
);

test('a refusal of the old sign-in leaves the cookie of a new one alone', async () => {
  const { signIn, clock, server, seen } = signInWith({ '/api/me': [unauthorized, unauthorized, me] });
  const check = signIn.getMe();
  await settled();
  // Held after the first refusal has arrived, so that it catches the confirming request, which
  // leaves 5000 ms later.
  const release = server.hold('/api/me');
  await clock.advance(5000);
  await signIn.login(credentials);
  release();
  // The second refusal belongs to the old sign-in, so the check starts over and takes the third
  // answer.
  expect(await check).toEqual(me);
  expect(server.hasCookie()).toBe(true);
  expect(seen).toMatchObject({ beating: true, expired: 0 });
});

test('flags that never arrive keep nobody out, and count when they do', async () => {
  const { signIn, clock, server, flags, seen } = signInWith({
    '/api/feature-flags': [ok({ flags: { 'lucky.widgets': true }, revision: '7' })],
  });
  const release = server.hold('/api/feature-flags');
  const login = signIn.login(credentials);
  // The full limit for flags and legal check; after it the log-in continues without them.
  await clock.advance(10_000);
  expect(await login).toEqual(me);
  expect(seen.beating).toBe(true);
  // Resolves without moving the clock: once one wait has run into the limit, the account check
  // does not wait again.
  expect(await signIn.getMe()).toEqual(me);
  release();
  await settled();
  expect(flags.isEnabled('lucky.widgets')).toBe(true);
});

test('the account check that follows a log-in waits for nothing that has come already', async () => {
  const { signIn, server } = signInWith();
  await signIn.login(credentials);
  await signIn.getMe();
  expect(['/api/feature-flags', '/api/legal'].map(server.count)).toEqual([1, 1]);
  // A new log-in changes the generation, so the flags count as not loaded, even for the same
  // account.
  await signIn.login(credentials);
  expect(server.count('/api/feature-flags')).toBe(2);
});

test('a sign-in that expires while live leaves the stream and its flags as they are', async () => {
  const { signIn, flags, seen } = signInWith({
    '/api/feature-flags': [ok({ flags: { 'lucky.widgets': true }, revision: '7' })],
    '/api/auth/login': [me, ok({ user: { id: 'somebody else' } })],
  });
  await signIn.login(credentials);
  seen.isLive = true;
  // The flags are kept without a user, because clearing them would take them from the running
  // stream.
  await signIn.handleSessionExpired('heartbeat');
  expect(seen).toMatchObject({ expired: 1, livesEnded: 0 });
  expect(flags.isEnabled('lucky.widgets')).toBe(true);

  seen.isLive = false;
  // Nobody is signed in any more, so the end of the stream is the moment at which the kept flags
  // go.
  signIn.liveEnded();
  expect(flags.isEnabled('lucky.widgets')).toBe(false);

  // The next account inherits nothing.
  await signIn.login(credentials);
  // The owner outlived the expired sign-in. Only the log-in with a different user id ends the old
  // live session and forgets the settings.
  expect(seen).toMatchObject({ livesEnded: 1, forgotten: 1 });
});

test('the window hears of an expired sign-in before its flags go, which close pages', async () => {
  const { signIn, flags, seen } = signInWith({
    '/api/feature-flags': [ok({ flags: { 'lucky.widgets': true }, revision: '7' })],
  });
  await signIn.login(credentials);
  const expiredBefore: number[] = [];
  // Added after the log-in, so that only the change caused by the expiry is recorded, with the
  // number of expiry messages sent by then. A 0 would mean that the flags went first.
  flags.onFeatureFlagsChanged(() => expiredBefore.push(seen.expired));
  await signIn.handleSessionExpired('heartbeat');
  expect(expiredBefore).toEqual([1]);
  expect(flags.isEnabled('lucky.widgets')).toBe(false);
});
