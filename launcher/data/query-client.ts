import type { QueryKey } from '@tanstack/react-query';
import { flushSync } from 'react-dom';
import type { LiveStatus } from '#shared/live/session.ts';
import { repeatFailedReads } from './after-outage.ts';
import { createQueryClient } from './create-query-client.ts';
import { notifyFailure } from './notify-failure.ts';
import { appStatusKeys, authKeys, liveKeys, setupKeys, systemKeys, ttsKeys } from './query-keys.ts';
import { leaveField } from './saving/lanes.ts';
import { accountForgotten, authEvents, currentSignIn, endSignIn } from './sign-in.ts';

export const queryClient = createQueryClient({
  currentSignIn,
  onUnauthorized: endRefusedSignIn,
  onMutationError: notifyFailure,
});
repeatFailedReads(queryClient);
// Only pushes fill these entries, so a garbage-collected one could not be refetched.
queryClient.setQueryDefaults(setupKeys.internalGames, { gcTime: Number.POSITIVE_INFINITY });
queryClient.setQueryDefaults(ttsKeys.recentReads, { gcTime: Number.POSITIVE_INFINITY });

/** Keys whose data doesn't depend on the account. */
const DEVICE_KEYS = [appStatusKeys.all, systemKeys.all, setupKeys.internalGames];
const isDeviceKey = (key: QueryKey): boolean =>
  DEVICE_KEYS.some((root) => root.every((part, index) => key[index] === part));
/** The auth entries have a life of their own. */
const accountQueries = {
  predicate: ({ queryKey }: { queryKey: QueryKey }) =>
    !isDeviceKey(queryKey) && queryKey[0] !== authKeys.all[0],
};

export const rereadAccountData = (): Promise<void> => queryClient.invalidateQueries(accountQueries);

/** Clears the account's data, so that the next account never sees it. */
export function forgetAccountData(cause?: 'expiry'): void {
  accountForgotten.emit(cause);
  queryClient.removeQueries(accountQueries);
  queryClient.getMutationCache().clear();
}

/** Nobody is signed in any more. */
export function showSignedOut(): void {
  void queryClient.cancelQueries({ queryKey: authKeys.me });
  queryClient.setQueryData(authKeys.me, null);
}

/** Ends a sign-in that the service rejects. Does nothing if it has already ended. */
export function expireSession(signIn = currentSignIn()): void {
  if (signIn !== currentSignIn() || !endSignIn()) return;
  // The editors that keep their draft have to know of it.
  flushSync(leaveField);
  showSignedOut();
  authEvents.emit('logout');
  // After every listener has heard of it: the views that draw this data are still mounted.
  queueMicrotask(() => forgetAccountData('expiry'));
}

/** While live, one 401 isn't enough to sign out: the account check decides, which retries once. */
export function endRefusedSignIn(signIn: number): boolean {
  const { state = 'disconnected' } = queryClient.getQueryData<LiveStatus>(liveKeys.status) ?? {};
  const isInDoubt = signIn === currentSignIn() && state !== 'disconnected';
  if (isInDoubt) void queryClient.refetchQueries({ queryKey: authKeys.me }, { cancelRefetch: false });
  else expireSession(signIn);
  return !isInDoubt;
}
