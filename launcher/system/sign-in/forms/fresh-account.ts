import { authOpts } from '#launcher/data/account.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import type { Account } from '#shared/account/account.ts';

/** Who is signed in now. A check that is under way may have been sent before the sign-in. */
export async function readFreshAccount(): Promise<Account | null> {
  await queryClient.cancelQueries({ queryKey: authOpts.me.queryKey });
  return queryClient.fetchQuery({ ...authOpts.me, staleTime: 0 });
}
