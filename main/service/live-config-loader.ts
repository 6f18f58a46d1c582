import type { Cancel, Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok, toFailure } from '#shared/result.ts';
import type { RequestOptions } from './service-client.ts';

export const LIVE_CONFIG_TIMEOUT_MS = 4000;
/** The wait before each retry; the last one repeats. */
const LIVE_CONFIG_RETRY_MS = [5000, 15_000, 30_000, 60_000];

export interface LiveConfigOptions<T> {
  get(path: string, options: RequestOptions): Promise<ApiResult>;
  path: string;
  /** Sanitizes the response for the engine. A throw counts as a failed fetch. */
  clean(answer: unknown): T;
  /** While false nothing is requested, and the configuration is null. */
  isEnabled?(): boolean;
  isLive(): boolean;
  /** Hands a reloaded configuration to the running session. */
  apply(config: T | null): void;
  setUnavailable?(isUnavailable: boolean): void;
  /** "missing" (default): while the session has no configuration and a retry is due. "failed": after every failure. */
  unavailableWhen?: 'missing' | 'failed';
  log: Log;
  /** Logged once for each run of failures, and once when it ends. */
  logTexts: { failed: string; recovered: string };
  clock?: Pick<Clock, 'after'>;
}

/** A configuration that keeps itself current while live. No operation rejects because of the service. */
export interface LiveConfigLoader<T> {
  /** The go-live fetch; the caller starts the session with the result. Null: switched off, or unreadable. */
  load(): Promise<T | null>;
  /** The session runs: what was edited since the load, or failed, is read again. */
  refreshIfStale(): void;
  /** After every write: reloads and applies while live, and otherwise marks a running load as outdated. */
  refresh(): Promise<void>;
  /** Discards the results of pending fetches, so that they can't undo a change that was applied locally. */
  supersede(): void;
  /** Resolves when no reload is under way, so that the session has the last saved change. */
  reloaded(): Promise<void>;
  /** The last fetch failed, so the session may lack a saved change. */
  hasFailed(): boolean;
}

export function createLiveConfigLoader<T>(options: LiveConfigOptions<T>): LiveConfigLoader<T> {
  const { get, path, clean, isEnabled = () => true, isLive, apply, log, logTexts } = options;
  const { setUnavailable, unavailableWhen = 'missing', clock = realClock } = options;

  let generation = 0;
  let loadedGeneration: number | null = null;
  let newestReload: Promise<unknown> | null = null;
  let failureLogged = false;
  let hasConfig = false;
  let unavailable = false;
  let retryWanted = false;
  let retryAttempt = 0;
  let cancelRetry: Cancel | null = null;

  async function request(): Promise<ApiResult<T | null>> {
    if (!isEnabled()) return ok(null);
    try {
      const answer = await get(path, { timeoutMs: LIVE_CONFIG_TIMEOUT_MS });
      return answer.ok ? ok(clean(answer.data)) : answer;
    } catch (error) {
      return toFailure(error, 'NETWORK_ERROR');
    }
  }

  function mark(next: boolean): void {
    if (next === unavailable && unavailableWhen === 'missing') return;
    unavailable = next;
    setUnavailable?.(next);
  }

  function forgetRetry(): void {
    cancelRetry?.();
    cancelRetry = null;
    retryWanted = false;
    retryAttempt = 0;
  }

  function armRetry(): void {
    if (cancelRetry || !retryWanted || !isLive()) return;
    const delay = LIVE_CONFIG_RETRY_MS[Math.min(retryAttempt++, LIVE_CONFIG_RETRY_MS.length - 1)] ?? 0;
    cancelRetry = clock.after(delay, () => {
      cancelRetry = null;
      if (isLive()) return void refresh();
      forgetRetry();
      mark(false);
    });
  }

  function settle(result: ApiResult<T | null>): void {
    if (result.ok) {
      if (failureLogged && result.data !== null) log('info', logTexts.recovered);
      failureLogged = false;
      hasConfig = result.data !== null;
      forgetRetry();
      mark(false);
      return;
    }
    if (!failureLogged) log('warn', logTexts.failed, { code: result.code });
    failureLogged = true;
    if (result.code === 'NOT_FOUND') forgetRetry();
    else retryWanted = true;
    mark(unavailableWhen === 'failed' || (retryWanted && !hasConfig));
    armRetry();
  }

  async function reload(mine: number): Promise<void> {
    const result = await request();
    if (mine !== generation) return;
    if (result.ok) apply(result.data);
    settle(result);
  }

  async function refresh(): Promise<void> {
    generation++;
    if (!isLive()) return;
    newestReload = reload(generation);
    await newestReload;
  }

  return {
    async load() {
      forgetRetry();
      hasConfig = false;
      // A reload of the session before may still be under way.
      let fetchedFor = ++generation;
      let result = await request();
      if (fetchedFor !== generation) {
        const againFor = generation;
        const again = await request();
        // An outdated configuration is better than none; `refreshIfStale` asks again.
        if (again.ok || !result.ok) [result, fetchedFor] = [again, againFor];
      }
      loadedGeneration = fetchedFor;
      settle(result);
      return result.ok ? result.data : null;
    },
    refreshIfStale() {
      const isStale = loadedGeneration !== null && loadedGeneration !== generation;
      loadedGeneration = null;
      setUnavailable?.(unavailable);
      if (isStale) void refresh();
      else armRetry();
    },
    refresh,
    supersede: () => void generation++,
    hasFailed: () => failureLogged,
    async reloaded() {
      let awaited: typeof newestReload;
      do {
        awaited = newestReload;
        await awaited;
      } while (awaited !== newestReload);
    },
  };
}
