import { MutationCache, QueryCache, QueryClient } from '@tanstack/react-query';
import { isTransient, isUnauthorized } from './ipc-error.ts';

const TRANSIENT_QUERY_RETRIES = 3;

interface Dependencies {
  /** Which sign-in it is now. */
  currentSignIn?: () => number;
  /** Somebody's sign-in was refused: the one in which the request was sent. Answers whether it is over. */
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
        // The main process is reached without a network, and says itself when the service isn't.
        networkMode: 'always',
        // That mode would turn it off.
        refetchOnReconnect: true,
        retry: (failures, error) =>
          !isUnauthorized(error) && failures < (isTransient(error) ? TRANSIENT_QUERY_RETRIES : 1),
      },
      mutations: { retry: false, networkMode: 'always' },
    },
  });
}
