import { queryOptions, useMutation } from '@tanstack/react-query';
import type { Account, AccountUser } from '#shared/account.ts';
import { api } from './api.ts';
import { IpcError, isUnauthorized, unwrapIpc } from './ipc-error.ts';
import { authKeys, expireSession } from './query-client.ts';

/** The signed-in account; null means that nobody is signed in, which is an answer and no failure. */
export const authOpts = queryOptions({
  queryKey: authKeys.me,
  async queryFn(): Promise<Account | null> {
    const result = await api.getMe();
    if (result.ok) return result.data;
    if (result.code === 'UNAUTHORIZED') return null;
    throw new IpcError(result.code, result.message, result.requestId);
  },
  staleTime: Number.POSITIVE_INFINITY,
  retry: (failures, error) => !isUnauthorized(error) && failures < 1,
});

export type LoginInput = { email: string; password: string; rememberMe: boolean };
export const loginRequest = async (input: LoginInput): Promise<AccountUser> =>
  unwrapIpc(await api.login(input)).user;

export const useLogout = () =>
  useMutation({
    // Signed out on this machine in every case, also when the service couldn't be told.
    mutationFn: () => api.logout(),
    onSettled: expireSession,
  });
