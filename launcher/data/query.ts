import type { QueryKey, UseMutationOptions, UseQueryOptions } from '@tanstack/react-query';
import { queryOptions, useMutation, useQuery } from '@tanstack/react-query';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';

/** For data that changes only when the streamer edits it. */
const STABLE_STALE_TIME = 300_000;

/** Query options for one request of the bridge. */
export const stableQuery = <T, const K extends QueryKey>(queryKey: K, ask: () => Promise<Answer<T>>) =>
  queryOptions({
    queryKey,
    queryFn: async () => unwrapIpc(await ask()),
    staleTime: STABLE_STALE_TIME,
  });

const KEPT_FRESH_MS = 20_000;

/**
 * More query options, for a page that saves whole records: from an old copy it would undo what was edited on another
 * computer with the same account. A hidden window reads once it is shown again. What was never read isn't polled: its
 * error would give way to the loading state each time.
 */
export const keptFresh = {
  staleTime: 0,
  refetchOnWindowFocus: true,
  // Up to the next full 20 s: each change of the record starts it anew, so that edits would put it off.
  refetchInterval: ({ state }: { state: { data: unknown } }) =>
    state.data === undefined ? false : KEPT_FRESH_MS - (Math.floor(performance.now()) % KEPT_FRESH_MS),
} as const;

/**
 * Whether the query has data; throws if the first fetch fails. Used instead of Suspense on the way to the first
 * screen, because React delays revealing suspended content by up to 0.3 s.
 */
export const useIsRead = <T, K extends QueryKey>(options: UseQueryOptions<T, Error, T, K>): boolean =>
  useQuery({ ...options, throwOnError: (_, { state }) => state.data === undefined }).data !== undefined;

/** Invalidates every query under these key prefixes. */
export const markStale = (...keys: QueryKey[]): void => {
  for (const queryKey of keys) void queryClient.invalidateQueries({ queryKey });
};

/** A mutation for one request of the bridge. */
export const useWrite = <T, I = void, Before = unknown>(
  write: (input: I) => Promise<Answer<T>>,
  options?: Omit<UseMutationOptions<T, Error, I, Before>, 'mutationFn'>,
) => useMutation({ ...options, mutationFn: async (input: I) => unwrapIpc(await write(input)) });

/** Resolves once the queries under this key have been read again. */
export const refetched = (queryKey: QueryKey): Promise<void> => queryClient.invalidateQueries({ queryKey });

/**
 * A setting's save. It stays pending until the setting has been read again, or a switch would jump back; also after a
 * failure, since a value that wasn't saved may be in force all the same.
 */
export const useSettingWrite = <T, I>(write: (value: I) => Promise<Answer<T>>, setting: QueryKey) =>
  useWrite(write, { onSettled: () => refetched(setting) });
