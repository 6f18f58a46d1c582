import { keyedQueue } from '#shared/async.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { ApiResult, Failure, Ok } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { ServiceClient } from './service-client.ts';
import { withMembers } from './with-members.ts';

export type SettingTexts = Record<string, string>;
export type SettingChange = { key: string; value: string };
/** A failure names the key that wasn't saved. */
export type SaveResult = Ok<unknown> | (Failure & { key?: string });

/** One of the service's groups of settings: texts by key. */
export interface SettingsGroup {
  /** The stored values, overlaid with local changes that aren't saved yet. */
  read(): Promise<ApiResult<SettingTexts>>;
  /**
   * Takes effect at once, even if it can't be saved; the result says whether it was. Changes that belong together are
   * saved one after the other, up to the first that fails.
   */
  write(...changes: SettingChange[]): Promise<SaveResult>;
  /** For a change of account: nothing of the earlier one may reach the next. */
  forget(): void;
}

interface Options {
  service: Pick<ServiceClient, 'get' | 'put'>;
  path: string;
  /** Returns the last successful read when the service can't be reached. */
  keepsLastRead?: boolean;
  /** A change takes effect only once it is saved. */
  waitsForSave?: boolean;
}

export function createSettingsGroup({
  service,
  path,
  keepsLastRead = false,
  waitsForSave = false,
}: Options): SettingsGroup {
  const queue = keyedQueue();
  /** Grows with every change here and every read begun. */
  let time = 0;
  let account = 0;
  let lastRead: { texts: SettingTexts; begunAt: number } | null = null;
  let changes = new Map<string, { value: string; at: number; saved: boolean }>();

  /** A read that began before a change knows nothing of it. */
  const withChanges = (texts: SettingTexts, begunAt: number): SettingTexts => {
    const merged = { ...texts };
    for (const [key, { value, at, saved }] of changes) {
      if (!saved || at > begunAt) merged[key] = value;
    }
    return merged;
  };

  const accountChanged = () => fail('SESSION_CHANGED', APP_FAILURES.otherAccount);

  return {
    async read() {
      const begunAt = ++time;
      const asked = account;
      const answer = withMembers(['settings'], await service.get<{ settings: SettingTexts }>(path));
      if (asked !== account) return accountChanged();
      if (answer.ok) lastRead = { texts: answer.data.settings, begunAt };
      else if (!keepsLastRead || !lastRead) return answer;
      return ok(withChanges(lastRead.texts, lastRead.begunAt));
    },

    write(...wanted) {
      const asked = account;
      const noted = wanted.map(({ key, value }) => ({ key, value, at: ++time, saved: false }));
      if (!waitsForSave) for (const change of noted) changes.set(change.key, change);
      const keys = wanted.map(({ key }) => key).sort();
      return queue(keys.join(), async () => {
        for (const change of noted) {
          if (asked !== account) return accountChanged();
          const { key, value } = change;
          const answer = withMembers(
            ['settings'],
            await service.put<{ settings: SettingTexts }>(path, { key, value }),
          );
          if (!answer.ok) return { ...answer, key };
          if (waitsForSave) changes.set(key, change);
          change.saved = true;
          // The stored value may be changed elsewhere; a later read wins.
          change.at = ++time;
        }
        return ok({ success: true });
      });
    },

    forget() {
      account += 1;
      lastRead = null;
      changes = new Map();
    },
  };
}
