import type { QueryKey } from '@tanstack/react-query';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { LiveStatus } from '#shared/live/session.ts';
import { createQueryClient } from './create-query-client.ts';
import { appStatusKeys, authKeys, liveKeys, setupKeys, systemKeys } from './query-keys.ts';
import { authEvents, currentSignIn, endSignIn } from './sign-in.ts';

export const queryClient = createQueryClient({
  currentSignIn,
  onUnauthorized: endRefusedSignIn,
  onMutationError: (error) =>
    notify.error((error instanceof Error && error.message) || t('Something went wrong')),
});
// Only pushes fill these entries, so nothing could bring a dropped one back.
queryClient.setQueryDefaults(setupKeys.internalGames, { gcTime: Number.POSITIVE_INFINITY });

/** What is the same whoever is signed in. */
const OF_THIS_MACHINE = [appStatusKeys.all, systemKeys.all, setupKeys.internalGames];
const isOfThisMachine = (key: QueryKey): boolean =>
  OF_THIS_MACHINE.some((root) => root.every((part, index) => key[index] === part));

/** Nothing of one account may be shown to the next. Who is signed in stays known. */
export function forgetAccountData(): void {
  queryClient.removeQueries({
    predicate: ({ queryKey }) => !isOfThisMachine(queryKey) && queryKey[0] !== authKeys.all[0],
  });
  queryClient.getMutationCache().clear();
}

/** Nobody is signed in any more. */
export function showSignedOut(): void {
  void queryClient.cancelQueries({ queryKey: authKeys.me });
  queryClient.setQueryData(authKeys.me, null);
}

/** Ends a sign-in that is no longer accepted; one that is over already stays as it ended. */
export function expireSession(signIn = currentSignIn()): void {
  if (signIn !== currentSignIn() || !endSignIn()) return;
  showSignedOut();
  authEvents.emit('logout');
  // After the views that listen have let go of their data.
  queueMicrotask(forgetAccountData);
}

/** In front of an audience one refusal isn't enough: there the account check decides, which asks twice. */
function endRefusedSignIn(signIn: number): boolean {
  const { state = 'disconnected' } = queryClient.getQueryData<LiveStatus>(liveKeys.status) ?? {};
  const isInDoubt = signIn === currentSignIn() && state !== 'disconnected';
  if (isInDoubt) void queryClient.refetchQueries({ queryKey: authKeys.me }, { cancelRefetch: false });
  else expireSession(signIn);
  return !isInDoubt;
}
