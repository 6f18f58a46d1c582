import { keyedQueue } from '#shared/async.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail } from '#shared/result.ts';
import type { ServiceClient } from './service-client.ts';

/**
 * Writes of one record go out in turn, so that a late one can't undo a newer edit. One that still waits when the account
 * changes would change the next one's record, and is dropped.
 */
export function writeQueue({ session }: Pick<ServiceClient, 'session'>) {
  const inTurn = keyedQueue();
  return <T>(record: string, write: () => Promise<ApiResult<T>>): Promise<ApiResult<T>> => {
    const isSame = session.mark();
    return inTurn(record, async () =>
      isSame() ? write() : fail('SESSION_CHANGED', APP_FAILURES.otherAccount),
    );
  };
}
