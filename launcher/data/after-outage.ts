import type { Query, QueryClient } from '@tanstack/react-query';
import { createEmitter } from '#launcher/kit/observable.ts';
import type { AppStatus } from '#shared/app/content.ts';
import { isTransient } from './ipc-error.ts';
import { appStatusKeys } from './query-keys.ts';

/** The service is asked for its status every few seconds: this tells each answer outside maintenance. */
export const serviceAnswered = createEmitter();

/**
 * What an outage kept from being read is read again once the service answers, so that no panel stays failed. A read
 * that fails then, too, waits for "Try again": repeating it would only make the panel flicker.
 */
export function repeatFailedReads(queryClient: QueryClient): void {
  const cache = queryClient.getQueryCache();
  const repeated = new WeakSet<Query>();
  cache.subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'success') return;
    repeated.delete(event.query);
    if (event.query.queryKey[0] !== appStatusKeys.all[0]) return;
    // During maintenance the status is all that it answers.
    if (queryClient.getQueryData<AppStatus>(appStatusKeys.all)?.maintenance.active) return;
    serviceAnswered.emit();
    const isDue = (query: Query) => isTransient(query.state.error) && !repeated.has(query);
    for (const query of cache.findAll({ type: 'active', fetchStatus: 'idle', predicate: isDue })) {
      repeated.add(query);
      void queryClient.refetchQueries({ queryKey: query.queryKey, exact: true });
    }
  });
}
