import type { Account } from '#shared/account.ts';
import { authOpts } from '../../../data/account.ts';
import { queryClient } from '../../../data/query-client.ts';

/** Who is signed in now. A check that is under way may have been sent before the sign-in. */
export async function readFreshAccount(): Promise<Account | null> {
  await queryClient.cancelQueries({ queryKey: authOpts.me.queryKey });
  return queryClient.fetchQuery({ ...authOpts.me, staleTime: 0 });
}
