import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { ServiceClient } from './service-client.ts';

interface Options {
  service: Pick<ServiceClient, 'post' | 'patch' | 'put' | 'del'>;
  /** The collection: "/api/soundboard-mappings". */
  path: string;
  /** The member that holds the one record of an answer: "mapping". */
  member: string;
  /** Older families replace the whole record. */
  update?: 'patch' | 'put';
  /** Every change that the service accepted. */
  changed(): void;
}

/** Creates, changes and deletes the records of one collection, and lets the live session know. */
export function createRuleFamily<R>({ service, path, member, update = 'patch', changed }: Options) {
  const at = (id: string) => `${path}/${encodeURIComponent(id)}`;
  const one = (answer: ApiResult<Record<string, R>>): ApiResult<R> => {
    if (!answer.ok) return answer;
    changed();
    return ok(answer.data[member] as R);
  };
  return {
    create: async (record: unknown): Promise<ApiResult<R>> => one(await service.post(path, record)),
    /** Sends every member but the id, which goes into the path. */
    update: async ({ id, ...fields }: { id: string; [field: string]: unknown }): Promise<ApiResult<R>> =>
      one(await service[update](at(id), fields)),
    async delete(id: string): Promise<ApiResult<{ success: true }>> {
      const answer = await service.del<{ success: true }>(at(id));
      if (answer.ok) changed();
      return answer;
    },
  };
}
