// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notify } from '#launcher/kit/toast/notify.ts';
import { account, done } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { stubApi } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { authOpts, logOut, startWithOtherAccount } from './account.ts';
import { IpcError } from './ipc-error.ts';
import { notifyFailure } from './notify-failure.ts';
import { expireSession, queryClient } from './query-client.ts';
import { authKeys, gameKeys, liveKeys, systemKeys } from './query-keys.ts';
import { authEvents } from './sign-in.ts';

const me = (id: string) => ok(account(id));
const refusal = new IpcError('UNAUTHORIZED', 'Who are you?');
const api = {
  getMe: vi.fn<Api['getMe']>(async () => me('mira')),
  logout: vi.fn<Api['logout']>(() => Promise.resolve(done)),
} satisfies ApiStubs;

const signedIn = () => queryClient.getQueryData(authKeys.me);
/**
 * With `staleTime: 0` the account is asked for even when one is cached, so a second call in a test
 * can bring in another account.
 */
const signIn = () => queryClient.fetchQuery({ ...authOpts.me, staleTime: 0 });
/** Caches one entry of the account and one that belongs to no account. */
const keep = () => {
  queryClient.setQueryData(gameKeys.all, ['isles']);
  queryClient.setQueryData(systemKeys.all, '1.0.0');
};
/**
 * A cache without account data reads `[undefined, '1.0.0']`.
 */
const kept = () => [queryClient.getQueryData(gameKeys.all), queryClient.getQueryData(systemKeys.all)];

let ends = 0;
// Registered once for all the tests here, so `ends` has to be reset between them.
authEvents.on(() => {
  ends += 1;
});
beforeEach(() => stubApi(api));
afterEach(async () => {
  // The sign-in lives in module state and would reach into the next test. The counter is reset
  // last, so nothing that this log-out sets off is counted there.
  await logOut();
  ends = 0;
});

test('of many refusals, one ends the session', async () => {
  await signIn();
  keep();
  // Each name is a query key of its own; under one key the three requests would be merged into
  // one.
  const ask = (name: string) =>
    queryClient.fetchQuery({ queryKey: [name], queryFn: () => Promise.reject(refusal) });
  await Promise.allSettled([ask('games'), ask('sounds'), ask('news')]);
  expect(ends).toBe(1);
  expect(signedIn()).toBeNull();
  expect(kept()).toEqual([undefined, '1.0.0']);
});

test('in front of an audience a refusal ends the session only when the account check says so too', async () => {
  await signIn();
  // The connected live status is what sets this test apart from the one before.
  queryClient.setQueryData(liveKeys.status, { state: 'connected' });
  const ask = () =>
    queryClient.fetchQuery({ queryKey: ['games'], queryFn: () => Promise.reject(refusal) }).catch(() => {});
  // The mock has already counted the sign-in here and those of earlier tests, so only the
  // difference counts.
  const asked = api.getMe.mock.calls.length;
  await ask();
  // The account check goes on after the refused query has settled, hence the wait until nothing is
  // fetching.
  await vi.waitFor(() => expect(queryClient.isFetching()).toBe(0));
  // One more account check, which still answers with an account, and no end of the session.
  expect([api.getMe.mock.calls.length - asked, ends]).toEqual([1, 0]);

  api.getMe.mockResolvedValueOnce(fail('UNAUTHORIZED', ''));
  await ask();
  await vi.waitFor(() => expect(ends).toBe(1));
  expect(signedIn()).toBeNull();
});

test('an editor whose save has met the end of the session doesn’t tell it a second time', async () => {
  const told = vi.spyOn(notify, 'error');
  await signIn();
  notifyFailure(refusal);
  expireSession();
  // The same refusal as before, but now the session has ended: the one toast expected below is
  // that of the first call.
  notifyFailure(refusal);
  expect(told).toHaveBeenCalledOnce();
});

test('a refusal that comes after the next sign-in ends nothing', async () => {
  await signIn();
  let refuse = () => {};
  const late = queryClient.fetchQuery({
    queryKey: liveKeys.status,
    // Stays pending until `refuse` is called, so the request starts under the first account and
    // fails under the second.
    queryFn: () =>
      new Promise((_, reject) => {
        refuse = () => reject(refusal);
      }),
  });
  await logOut();
  api.getMe.mockResolvedValueOnce(me('noa'));
  await signIn();
  refuse();
  await late.catch(() => {});
  expect(ends).toBe(0);
  expect(signedIn()).toMatchObject({ user: { id: 'noa' } });
});

test('a log-out holds at once, also when the service never hears of it', async () => {
  await signIn();
  keep();
  // This promise never settles, so the log-out must take effect without the service's answer.
  api.logout.mockReturnValueOnce(new Promise(() => {}));
  // Not awaited: the expectations below run in the same tick, before any promise callback could.
  void logOut();
  expect(signedIn()).toBeNull();
  expect(kept()).toEqual([undefined, '1.0.0']);
  expect(ends).toBe(0);
});

test('nothing of one account is left for the next', async () => {
  await signIn();
  keep();
  // Another account answers without a log-out in between.
  api.getMe.mockResolvedValueOnce(me('noa'));
  await signIn();
  expect(kept()).toEqual([undefined, '1.0.0']);

  // Filled again, because the change of account above has emptied the account's part.
  keep();
  await startWithOtherAccount();
  expect(kept()).toEqual([undefined, '1.0.0']);
});
