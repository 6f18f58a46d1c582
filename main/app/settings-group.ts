import { keyedQueue } from '#shared/async.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { ServiceClient } from './service-client.ts';

type Texts = Record<string, string>;

/** One of the service's groups of settings: texts by key. */
export interface SettingsGroup {
  /** What the service holds, and on top of it what was changed here and isn't stored there yet. */
  read(): Promise<ApiResult<Texts>>;
  /** Counts from now on, also while it couldn't be saved; the answer tells whether it was. */
  write(key: string, value: string): Promise<ApiResult>;
  /** Another account: nothing of the earlier one may reach it. */
  forget(): void;
}

interface Options {
  service: Pick<ServiceClient, 'get' | 'put'>;
  path: string;
  /** Answers the last good read when the service can't be reached. */
  keepsLastRead: boolean;
}

export function createSettingsGroup({ service, path, keepsLastRead }: Options): SettingsGroup {
  const queue = keyedQueue();
  /** Grows with every change here and every read begun. */
  let time = 0;
  let account = 0;
  let lastRead: Texts | null = null;
  let changes = new Map<string, { value: string; at: number; saved: boolean }>();

  /** A read that began before a change knows nothing of it. */
  const withChanges = (texts: Texts, begunAt: number): Texts => {
    const merged = { ...texts };
    for (const [key, { value, at, saved }] of changes) {
      if (!saved || at > begunAt) merged[key] = value;
    }
    return merged;
  };

  return {
    async read() {
      const begunAt = ++time;
      const asked = account;
      const answer = await service.get<{ settings: Texts }>(path);
      if (asked !== account) return answer.ok ? ok({}) : answer;
      if (!answer.ok) return keepsLastRead && lastRead ? ok(withChanges(lastRead, 0)) : answer;
      lastRead = withChanges(answer.data.settings, begunAt);
      return ok(lastRead);
    },

    write(key, value) {
      const change = { value, at: ++time, saved: false };
      const asked = account;
      changes.set(key, change);
      return queue(key, async () => {
        const answer = await service.put(path, { key, value });
        if (answer.ok && asked === account) {
          change.saved = true;
          // What is stored may be changed again elsewhere; a later read decides.
          change.at = ++time;
        }
        return answer;
      });
    },

    forget() {
      account += 1;
      lastRead = null;
      changes = new Map();
    },
  };
}
