import { MutationCache, QueryCache, QueryClient } from '@tanstack/react-query';
import { isTransient, isUnauthorized } from './ipc-error.ts';

const TRANSIENT_QUERY_RETRIES = 3;

interface Dependencies {
  /** The current sign-in's generation number. */
  currentSignIn?: () => number;
  /** Called on a 401 with the sign-in that sent the request. Returns whether that sign-in has ended. */
  onUnauthorized(signIn: number): boolean;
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
  currentSignIn = () => 0,
  onUnauthorized,
  onQueryError,
  onMutationError,
}: Dependencies): QueryClient {
  const sentDuring = new WeakMap<object, number>();
  const refused = (request: object) => onUnauthorized(sentDuring.get(request) ?? currentSignIn());

  const queryCache = new QueryCache({
    onError: (error, query) => void (isUnauthorized(error) ? refused(query) : onQueryError?.(error)),
  });
  queryCache.subscribe((event) => {
    if (event.type === 'updated' && event.action.type === 'fetch')
      sentDuring.set(event.query, currentSignIn());
  });
  const mutationCache = new MutationCache({
    onMutate: (_variables, mutation) => void sentDuring.set(mutation, currentSignIn()),
    onError(error, _variables, _result, mutation) {
      const isOver = isUnauthorized(error) && refused(mutation);
      if (!isOver && !mutation.meta?.showsOwnErrors) onMutationError(error);
    },
  });

  return new QueryClient({
    queryCache,
    mutationCache,
    defaultOptions: {
      queries: {
        staleTime: 30_000,
        gcTime: 300_000,
        refetchOnWindowFocus: false,
        // IPC needs no network, and the main process reports an unreachable service itself.
        networkMode: 'always',
        // `networkMode: 'always'` turns this off by default.
        refetchOnReconnect: true,
        retry: (failures, error) =>
          !isUnauthorized(error) && failures < (isTransient(error) ? TRANSIENT_QUERY_RETRIES : 1),
      },
      mutations: { retry: false, networkMode: 'always' },
    },
  });
}
