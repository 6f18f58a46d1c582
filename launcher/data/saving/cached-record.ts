import type { QueryKey } from '@tanstack/react-query';
import { hashKey } from '@tanstack/react-query';
import { queryClient } from '../query-client.ts';
import { accountForgotten } from '../sign-in.ts';

type Change<T> = (record: T) => T;

/**
 * A cache entry while writes of it are unanswered. The cache shows the stored record with their changes on top, in
 * order, so that taking one away or storing an answer leaves the others alone.
 */
function openRecord<T>(queryKey: QueryKey, onClose: () => void) {
  const exactly = { queryKey, exact: true };
  const hash = hashKey(queryKey);
  const changes = new Set<Change<T>>();
  let stored = queryClient.getQueryData<T>(queryKey);
  let isShowing = false;
  let needsRead = false;

  function show(): void {
    if (stored === undefined) return;
    const shown = [...changes].reduce<T>((record, change) => change(record), stored);
    // Writing the cache marks it fresh, so a read that was due is made up for.
    needsRead ||= queryClient.getQueryState(queryKey)?.isInvalidated === true;
    isShowing = true;
    queryClient.setQueryData(queryKey, shown);
    isShowing = false;
  }

  function cancelReads(): void {
    if (!queryClient.isFetching(exactly)) return;
    needsRead = true;
    void queryClient.cancelQueries(exactly);
  }

  // A poll or a push that lands meanwhile is the new stored record.
  const unsubscribe = queryClient.getQueryCache().subscribe((event) => {
    if (isShowing || event.type !== 'updated' || event.action.type !== 'success') return;
    if (event.query.queryHash !== hash) return;
    stored = queryClient.getQueryData<T>(queryKey);
    show();
  });

  function close(): void {
    unsubscribe();
    onClose();
  }

  function begin(change: Change<T>) {
    cancelReads();
    changes.add(change);
    show();

    function end(): void {
      changes.delete(change);
      show();
      if (changes.size) return;
      close();
      if (needsRead) void queryClient.invalidateQueries(exactly);
    }

    return {
      stored: () => stored,
      confirm(store: Change<T>, empty?: T): void {
        cancelReads();
        const before = stored === undefined ? empty : stored;
        if (before !== undefined) stored = store(before);
        end();
      },
      undo(): void {
        needsRead = true;
        end();
      },
    };
  }

  return { begin, close };
}

type OpenRecord<T> = ReturnType<typeof openRecord<T>>;

const openRecords = new Map<string, Pick<OpenRecord<unknown>, 'close'>>();

accountForgotten.on(() => {
  for (const record of openRecords.values()) record.close();
});

/** Shows `change` on the cached record until it is confirmed or undone. */
export function beginChange<T>(queryKey: QueryKey, change: Change<T>) {
  const hash = hashKey(queryKey);
  if (!openRecords.has(hash))
    openRecords.set(
      hash,
      openRecord<T>(queryKey, () => openRecords.delete(hash)),
    );
  // A key always holds the same kind of record.
  return (openRecords.get(hash) as OpenRecord<T>).begin(change);
}
