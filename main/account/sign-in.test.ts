import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { ServiceClient } from '../app/service-client.ts';
import { FeatureFlags } from './feature-flags.ts';
import { createSignIn } from './sign-in.ts';

const unauthorized = fail('UNAUTHORIZED', 'Please log in again.');
const me = ok({ user: { id: 'u1' } });

function signInWith(answers: Record<string, ApiResult[]>) {
  const clock = virtualClock();
  const asked: string[] = [];
  let cookie = true;
  let expired = 0;
  const ask = async (path: string) => {
    asked.push(path);
    const left = answers[path] ?? [ok({ flags: {}, revision: '1' })];
    return (left.length > 1 ? left.shift() : left[0]) as ApiResult<never>;
  };
  const service = {
    get: ask,
    post: ask,
    hasSessionCookie: async () => cookie,
    async clearSessionCookie() {
      cookie = false;
    },
  } as unknown as ServiceClient;
  const signIn = createSignIn({
    service,
    catalogue: { setCatalogUser: () => {}, invalidateCatalogCache: () => {} },
    flags: new FeatureFlags(service, clock),
    companions: { setLogUser: () => {}, pushSessionExpired: () => void expired++ },
    clock,
    log: () => {},
  });
  return { signIn, clock, asked, hasCookie: () => cookie, expired: () => expired };
}

test('one refusal is a hiccup, two end the sign-in', async () => {
  const hiccup = signInWith({ '/api/me': [unauthorized, me] });
  const first = hiccup.signIn.getMe();
  await hiccup.clock.advance(5000);
  expect(await first).toEqual(me);
  expect(hiccup.hasCookie()).toBe(true);

  const ended = signInWith({ '/api/me': [me, unauthorized] });
  await ended.signIn.getMe();
  const second = ended.signIn.getMe();
  await ended.clock.advance(5000);
  expect(await second).toEqual(unauthorized);
  expect(ended.hasCookie()).toBe(false);
  expect(ended.expired()).toBe(1);
});

test('a log-out that the service never heard of still holds on this machine', async () => {
  const { signIn, hasCookie } = signInWith({
    '/api/auth/login': [me],
    '/api/auth/logout': [fail('NETWORK_ERROR', 'fetch failed')],
  });
  await signIn.login({ email: 'a', password: 'b' });
  expect(await signIn.logout()).toMatchObject({ code: 'NETWORK_ERROR' });
  expect(hasCookie()).toBe(false);
});
