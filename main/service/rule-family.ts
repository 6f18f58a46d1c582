import { keyedQueue } from '#shared/async.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { mayBeStored } from './may-be-stored.ts';
import type { ServiceClient } from './service-client.ts';
import { confirmed, withMembers } from './with-members.ts';

interface Options {
  service: Pick<ServiceClient, 'post' | 'patch' | 'put' | 'del'>;
  /** The collection: "/api/soundboard-mappings". */
  path: string;
  /** The member of a response that holds the record: "mapping". */
  member: string;
  /** Older families replace the whole record. */
  update?: 'patch' | 'put';
  /** Called after every change that the service may have stored. */
  changed(): void;
}

/** Creates, changes and deletes the records of one collection, and lets the live session know. */
export function createRuleFamily<R>({ service, path, member, update = 'patch', changed }: Options) {
  const at = (id: string) => `${path}/${encodeURIComponent(id)}`;
  /** Writes of one record go out in turn, so that a late answer can't undo a newer edit. */
  const inTurn = keyedQueue();
  const one = (answer: ApiResult<Record<string, R>>): ApiResult<R> => {
    if (mayBeStored(answer)) changed();
    const whole = withMembers([member], answer);
    return whole.ok ? ok(whole.data[member] as R) : whole;
  };
  return {
    create: async (record: unknown): Promise<ApiResult<R>> => one(await service.post(path, record)),
    /** Sends every member but the id, which goes into the path. */
    update: ({ id, ...fields }: { id: string; [field: string]: unknown }): Promise<ApiResult<R>> =>
      inTurn(id, async () => one(await service[update](at(id), fields))),
    delete: (id: string): Promise<ApiResult<{ success: true }>> =>
      inTurn(id, async () => {
        const answer = await service.del(at(id));
        if (mayBeStored(answer)) changed();
        return confirmed(answer);
      }),
  };
}
