import { t } from '../kit/text.ts';
import { notify } from '../kit/toast/notify.ts';
import { createQueryClient } from './create-query-client.ts';

export const authKeys = { me: ['auth', 'me'] as const };

/** Signed out: nothing of one account may be shown to the next. */
export function expireSession(): void {
  queryClient.setQueryData(authKeys.me, null);
  // After the views that listen have let go of their queries.
  queueMicrotask(() => queryClient.removeQueries({ predicate: ({ queryKey }) => queryKey[0] !== 'auth' }));
}

export const queryClient = createQueryClient({
  onUnauthorized: expireSession,
  onMutationError: (error) =>
    notify.error((error instanceof Error && error.message) || t('Something went wrong')),
});
