import { MutationCache, QueryCache, QueryClient } from '@tanstack/react-query';
import { isTransient, isUnauthorized } from './ipc-error.ts';

export const TRANSIENT_QUERY_RETRIES = 3;

interface Dependencies {
  onUnauthorized(): void;
  onQueryError?(error: unknown): void;
  onMutationError(error: unknown): void;
}

declare module '@tanstack/react-query' {
  interface Register {
    mutationMeta: {
      /** The view shows the failure itself; no general toast. */
      showsOwnErrors?: boolean;
    };
  }
}

/** The cache through which the interface reads and changes nearly everything. */
export function createQueryClient({
  onUnauthorized,
  onQueryError,
  onMutationError,
}: Dependencies): QueryClient {
  return new QueryClient({
    defaultOptions: {
      queries: {
        staleTime: 30_000,
        gcTime: 300_000,
        refetchOnWindowFocus: false,
        // The main process is reached without a network, and says itself when the service isn't.
        networkMode: 'always',
        retry: (failures, error) =>
          !isUnauthorized(error) && failures < (isTransient(error) ? TRANSIENT_QUERY_RETRIES : 1),
      },
      mutations: { retry: false, networkMode: 'always' },
    },
    queryCache: new QueryCache({
      onError: (error) => (isUnauthorized(error) ? onUnauthorized() : onQueryError?.(error)),
    }),
    mutationCache: new MutationCache({
      onError(error, _variables, _result, mutation) {
        if (isUnauthorized(error)) onUnauthorized();
        else if (!mutation.meta?.showsOwnErrors) onMutationError(error);
      },
    }),
  });
}
