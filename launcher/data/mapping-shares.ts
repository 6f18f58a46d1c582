/*
 * Gets the share code of a game's mappings, and looks up or imports the code of another. The
 * sheet's query reads the stored code and has one created if there is none; regenerating puts the
 * new code into the same cache entry. An import marks the mappings of the game named in the answer
 * stale, and the gift lists with them.
 */
import { useQuery } from '@tanstack/react-query';
import type { ImportMode } from '#shared/rules/mapping-share.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markMappingsStale } from './mapping-changes.ts';
import { markStale, useWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { giftKeys, triggerMappingKeys } from './query-keys.ts';
import { sentOnce } from './saving/lanes.ts';

const meta = { showsOwnErrors: true };

/** A game's share code, made on demand. It is read afresh for each sheet. */
export function useShareCode(gameId: string) {
  const queryKey = triggerMappingKeys.shareCode(gameId);
  const { data: code, error: readError } = useQuery({
    queryKey,
    async queryFn({ signal }) {
      const stored = await api.getMappingShare(gameId);
      if (stored.ok && stored.data) return stored.data.code;
      // A failed read and an empty answer both come here. Creating a code is a write, so a query
      // cancelled during the read stops before it.
      signal.throwIfAborted();
      return unwrapIpc(await api.createMappingShare({ gameId })).code;
    },
    gcTime: 0,
    retry: false,
  });
  const regenerate = useWrite(() => api.createMappingShare({ gameId, regenerate: true }), {
    onSuccess: (share) => queryClient.setQueryData(queryKey, share.code),
    // Only the answer may have been lost, and then the old code has ended.
    onError: () => markStale(queryKey),
    meta,
  });
  return { code, readError, regenerate };
}

export const useLookupMappingShare = () => useWrite((code: string) => api.lookupMappingShare(code), { meta });

const importShare = sentOnce((input: { code: string; mode: ImportMode }) => api.importMappingShare(input));
export const useImportMappingShare = () =>
  useWrite(importShare, {
    onSuccess({ gameId }) {
      markMappingsStale(gameId);
      markStale(giftKeys.all);
    },
    meta,
  });
