import type { QueryKey, UseQueryOptions } from '@tanstack/react-query';
import { queryOptions, useMutation, useQuery } from '@tanstack/react-query';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';

/** For what changes only by the streamer's own hand. */
const STABLE_STALE_TIME = 300_000;

/** Data that one request of the bridge reads. */
export const stableQuery = <T, const K extends QueryKey>(queryKey: K, ask: () => Promise<Answer<T>>) =>
  queryOptions({
    queryKey,
    queryFn: async () => unwrapIpc(await ask()),
    staleTime: STABLE_STALE_TIME,
  });

/**
 * Whether this has been read once; a failure before that is thrown. For the way to the first screen: whatever suspends
 * there is drawn up to 0.3 s after it could be.
 */
export const useIsRead = <T, K extends QueryKey>(options: UseQueryOptions<T, Error, T, K>): boolean =>
  useQuery({ ...options, throwOnError: (_, { state }) => state.data === undefined }).data !== undefined;

/** Reads again what a write has changed; every key that begins with one of these. */
export const markStale = (...keys: QueryKey[]): void => {
  for (const queryKey of keys) void queryClient.invalidateQueries({ queryKey });
};

/** A write that one request of the bridge carries out, and the keys that it makes stale. */
export const useWrite = <I, T>(write: (input: I) => Promise<Answer<T>>, ...stale: QueryKey[]) =>
  useMutation({
    mutationFn: async (input: I) => unwrapIpc(await write(input)),
    onSuccess: () => markStale(...stale),
  });
