import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { createSignInGeneration } from '../../service/sign-in-generation.ts';

export const unauthorized = fail('UNAUTHORIZED', 'Please log in again.');
export const unreachable = fail('NETWORK_ERROR', 'fetch failed');
export const me = ok({ user: { id: 'u1' } });

/** A fake service: each path returns its results in turn, and then repeats the last one. */
export function accountService(answers: Record<string, ApiResult[]> = {}) {
  const asked: string[] = [];
  const held = new Map<string, (() => void)[]>();
  const underWay = new Set<Promise<unknown>>();
  let cookie = true;

  function ask(path: string): Promise<ApiResult<never>> {
    const call = answer(path).finally(() => underWay.delete(call));
    underWay.add(call);
    return call;
  }

  async function answer(path: string): Promise<ApiResult<never>> {
    asked.push(path);
    const left = answers[path] ?? [ok({ flags: {}, revision: '1', documents: [], pending: [] })];
    const next = left.length > 1 ? left.shift() : left[0];
    const waiting = held.get(path);
    if (waiting) await new Promise<void>((resolve) => waiting.push(resolve));
    return next as ApiResult<never>;
  }

  const service = {
    session: createSignInGeneration(),
    get: ask,
    post: ask,
    hasSessionCookie: async () => cookie,
    async clearSessionCookie() {
      cookie = false;
    },
    settled: () => Promise.all(underWay),
  } as unknown as ServiceClient;
  return {
    service,
    answers,
    asked,
    hasCookie: () => cookie,
    count: (path: string) => asked.filter((other) => other === path).length,
    /** Holds back this path's responses until the returned function is called. */
    hold(path: string): () => void {
      held.set(path, []);
      return () => {
        const waiting = held.get(path) ?? [];
        held.delete(path);
        for (const release of waiting) release();
      };
    },
  };
}
