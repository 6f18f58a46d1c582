import { queryOptions, useSuspenseQuery } from '@tanstack/react-query';
import type { Account, AccountUser, Credentials, LiveIdentity } from '#shared/account/account.ts';
import { api } from './api.ts';
import { IpcError, isUnauthorized, unwrapIpc } from './ipc-error.ts';
import { useWrite } from './query.ts';
import { expireSession, forgetAccountData, queryClient, showSignedOut } from './query-client.ts';
import { authKeys } from './query-keys.ts';
import { sendUnsaved } from './saving/lanes.ts';
import { accountReturned, currentSignIn, endSignIn, noteSignedIn } from './sign-in.ts';

function startSignIn(userId: string): void {
  const whose = noteSignedIn(userId);
  if (whose === 'other account') forgetAccountData();
  if (whose !== 'same account') return;
  forgetAccountData('expiry');
  accountReturned.emit();
}

/** The signed-in account, or null when nobody is signed in. */
async function checkAccount(): Promise<Account | null> {
  const signIn = currentSignIn();
  const result = await api.getMe();
  if (result.ok) {
    startSignIn(result.data.user.id);
    return result.data;
  }
  if (result.code !== 'UNAUTHORIZED') throw new IpcError(result.code, result.message, result.requestId);
  expireSession(signIn);
  return null;
}

export const authOpts = {
  me: queryOptions({
    queryKey: authKeys.me,
    queryFn: checkAccount,
    // One retry only: the start screen is waiting, and the offline screen keeps polling.
    retry: (failures, error) => !isUnauthorized(error) && failures < 1,
  }),
};

export const useMe = () => useSuspenseQuery(authOpts.me);
export const refreshAccount = () => queryClient.invalidateQueries({ queryKey: authKeys.me });

/** The identity as which the streamer goes live. */
export const primaryLiveIdentity = (identities: readonly LiveIdentity[]): LiveIdentity | null =>
  identities[0] ?? null;

export type LoginInput = Credentials & { rememberMe: boolean };
export const loginRequest = async (input: LoginInput): Promise<AccountUser> =>
  unwrapIpc(await api.login(input)).user;
export const signupRequest = async (input: Credentials): Promise<AccountUser> =>
  unwrapIpc(await api.signUp(input)).user;
export const forgotRequest = async (email: string): Promise<void> =>
  void unwrapIpc(await api.forgotPassword({ email }));
export const resetRequest = async (input: {
  accessToken: string;
  refreshToken: string;
  newPassword: string;
}): Promise<void> => void unwrapIpc(await api.resetPassword(input));

export const useChangePassword = () =>
  useWrite((input: { currentPassword: string; newPassword: string }) => api.changePassword(input), {
    meta: { showsOwnErrors: true },
  });

/** Signs out locally at once, even when the service is unreachable. The next log-in waits for the request. */
export async function logOut(): Promise<void> {
  sendUnsaved();
  // First, so that a late 401 can't end this sign-in a second time.
  endSignIn();
  const told = api.logout();
  showSignedOut();
  forgetAccountData();
  await told.catch(() => {});
}

/** For an account hand-over, which waits until this account has been let go of. */
export async function startWithOtherAccount(): Promise<void> {
  sendUnsaved();
  forgetAccountData();
  await queryClient.resetQueries({ queryKey: authKeys.me });
}
