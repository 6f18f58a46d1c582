import { useEffect } from 'react';
import type { Observable } from '#launcher/kit/observable.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { errorText } from '#shared/result.ts';
import { serviceAnswered } from '../after-outage.ts';
import { isTransient, isUnauthorized } from '../ipc-error.ts';
import { endRefusedSignIn, rereadAccountData } from '../query-client.ts';
import { accountForgotten, accountReturned, currentSignIn } from '../sign-in.ts';
import { inLane, markUnsaved, unloading } from './lanes.ts';

/**
 * Saves all that its key stands for, so a later one replaces an earlier one's failure. It fails by rejecting.
 * `isNewest` is false once the key has a later save: only the newest may change what the page shows.
 */
export type Save = (turn: { isNewest(): boolean }) => Promise<unknown>;

export interface SaveState {
  /** "saving" includes what waits for its delay, and comes before "error". */
  status: 'saving' | 'error' | 'saved';
  hasFailed: boolean;
  /** The message of the newest failure that is held. */
  error: string | null;
}

export interface SaveQueue {
  state: Pick<Observable<SaveState>, 'get' | 'subscribe'>;
  /** Queues a save now. Resolves to whether it succeeded; a failure is held for `retry`. */
  run(key: string, save: Save): Promise<boolean>;
  /** Debounces: only the last save of a key within `delayMs` runs. */
  schedule(key: string, delayMs: number, save: Save): void;
  retry(): void;
  /** Sends what waits and what failed. Resolves to whether everything is saved. */
  flush(): Promise<boolean>;
  /** Forgets what is unsent or failed, and ignores the outcome of what is under way. */
  clear(): void;
  /**
   * A view shows the state, so failures need no toast. Returns the function that leaves. Coming tries again what has
   * failed; so does leaving, which also sends what waits.
   */
  watch(): () => void;
}

interface Options {
  /** One save at a time over all keys; otherwise only those of one key wait for each other. */
  oneChain?: boolean;
  /** Reports every failure, in place of the toast that appears while no view watches. */
  onFailure?(error: unknown, retry: () => void): void;
}

interface Job {
  save: Save;
  timer?: ReturnType<typeof setTimeout>;
  failure?: { message: string; isTransient?: boolean };
}

const SAVED: SaveState = { status: 'saved', hasFailed: false, error: null };
let queueCount = 0;
const UNSAVED_TOAST = 'unsaved';
/** Of the queues whose failure no view shows. */
const retries = new Set<() => void>();

/** An editor with several drafts leaves one toast behind, which retries them all. */
function reportUnwatched(error: unknown, retry: () => void): void {
  retries.add(retry);
  const onClick = () => {
    for (const held of retries) held();
    retries.clear();
  };
  const action = { label: t('Retry'), onClick };
  notify.error(t('Couldn’t save'), { id: UNSAVED_TOAST, description: errorText(error, ''), action });
}

/** The toast goes with the last failure that it stands for. */
function withdrawReport(retry: () => void): void {
  if (retries.delete(retry) && !retries.size) notify.withdraw(UNSAVED_TOAST);
}

/** Make it at module level: it outlives the page, and is emptied when the sign-in ends. */
export function createSaveQueue({ oneChain = false, onFailure }: Options = {}): SaveQueue {
  const name = `saves-${++queueCount}`;
  const state = observable(SAVED);
  /** The newest save of each key, until it has succeeded. */
  const jobs = new Map<string, Job>();
  const underWay = new Map<Job, Promise<boolean>>();
  /** Saves that failed in an outage, and were sent again after it. */
  const repeated = new WeakSet<Save>();
  let watchers = 0;

  function publish(): void {
    const held = [...jobs.values()];
    const failure = held.findLast((job) => job.failure)?.failure;
    if (!failure) withdrawReport(retry);
    const isSaving = underWay.size > 0 || held.some((job) => job.timer);
    const status = isSaving ? 'saving' : failure ? 'error' : 'saved';
    const next: SaveState = { status, hasFailed: Boolean(failure), error: failure?.message || null };
    markUnsaved(name, status !== 'saved');
    if (JSON.stringify(next) !== JSON.stringify(state.get())) state.set(next);
  }

  function report(error: unknown): void {
    if (onFailure) onFailure(error, retry);
    else if (!watchers) reportUnwatched(error, retry);
  }

  function replace(key: string, save: Save): Job {
    clearTimeout(jobs.get(key)?.timer);
    const job = { save };
    jobs.delete(key);
    jobs.set(key, job);
    return job;
  }

  function run(key: string, save: Save): Promise<boolean> {
    const job = replace(key, save);
    const signIn = currentSignIn();
    const isNewest = () => jobs.get(key) === job;
    const outcome = inLane(oneChain ? name : `${name}:${key}`, async () => {
      if (!underWay.has(job) && !isNewest()) return false;
      try {
        await save({ isNewest });
        if (isNewest()) jobs.delete(key);
        repeated.delete(save);
        return true;
      } catch (error) {
        const isSignedOut = isUnauthorized(error) && underWay.has(job) && endRefusedSignIn(signIn);
        if (isNewest()) job.failure = { message: errorText(error, ''), isTransient: isTransient(error) };
        if (isNewest() && !isSignedOut) report(error);
        return false;
      } finally {
        underWay.delete(job);
        publish();
      }
    });
    underWay.set(job, outcome);
    publish();
    return outcome;
  }

  function send(isDue: (job: Job) => unknown): void {
    for (const [key, job] of [...jobs]) if (isDue(job)) void run(key, job.save);
  }
  const sendWaiting = () => send((job) => job.timer);
  const retry = () => send((job) => job.failure);
  const sendAll = () => send((job) => job.timer || job.failure);

  function clear(): void {
    for (const job of jobs.values()) clearTimeout(job.timer);
    jobs.clear();
    underWay.clear();
    publish();
  }

  /** Keeps what isn't saved until the same account is back. Drafts that the saves read have to last as long. */
  function hold(): void {
    // New jobs, so that a late answer to an old one is ignored.
    for (const [key, { save, timer, failure = { message: '' } }] of jobs) {
      clearTimeout(timer);
      jobs.set(key, { save, failure });
    }
    underWay.clear();
    publish();
    withdrawReport(retry);
  }

  async function flush(): Promise<boolean> {
    sendAll();
    while (underWay.size) {
      await Promise.all(underWay.values());
      sendWaiting();
    }
    return state.get().status === 'saved';
  }

  accountForgotten.on((cause) => (cause === 'expiry' ? hold() : clear()));
  accountReturned.on(() => {
    // What the pages read meanwhile may lack it.
    if (jobs.size) void flush().then(rereadAccountData);
  });
  unloading.on(sendAll);
  serviceAnswered.on(() =>
    send(({ save, failure }) => {
      const isDue = failure?.isTransient && !repeated.has(save);
      if (isDue) repeated.add(save);
      return isDue;
    }),
  );

  return {
    state,
    run,
    retry,
    flush,
    clear,
    schedule(key, delayMs, save) {
      if (delayMs <= 0) return void run(key, save);
      replace(key, save).timer = setTimeout(() => void run(key, save), delayMs);
      publish();
    },
    watch() {
      watchers++;
      retry();
      return () => {
        watchers--;
        sendAll();
      };
    },
  };
}

/** The queue's state and operations for the page that shows its `SaveStatus`. Leaving sends all that isn't saved. */
export function useSaveQueue(queue: SaveQueue) {
  useEffect(() => queue.watch(), [queue]);
  const { run, schedule, retry, flush } = queue;
  return { ...useObservable(queue.state), run, schedule, retry, flush };
}
