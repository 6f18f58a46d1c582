import { useEffect } from 'react';
import type { Observable } from '#launcher/kit/observable.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { errorText } from '#shared/result.ts';
import { serviceAnswered } from '../after-outage.ts';
import type { Answer } from '../ipc-error.ts';
import { isTransient, isUnauthorized, unwrapIpc } from '../ipc-error.ts';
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
  /** When it was last sent again because the service had answered. */
  repeatedAt?: number;
  failure?: { message: string; isTransient?: boolean };
}

/** Of a save that never got an answer, because the sign-in has ended. */
const UNANSWERED = { message: '' };
const SAVED: SaveState = { status: 'saved', hasFailed: false, error: null };
/** A service that answers may still refuse to save, for as long as a maintenance takes. */
const REPEAT_MS = 5 * 60_000;
let queueCount = 0;
const UNSAVED_TOAST = 'unsaved';
/** Of the queues whose failure no view shows. */
const retries = new Set<() => void>();

/** An editor with several drafts leaves one toast behind, which retries them all. */
function reportUnwatched(error: unknown, retry: () => void): void {
  retries.add(retry);
  const onClick = () => {
    const due = [...retries];
    retries.clear();
    for (const held of due) held();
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
  let watchers = 0;
  /** The streamer knows that something isn't saved. */
  let isTold = false;
  /** The sign-in has expired, and nobody knows yet who comes next. */
  let isHeld = false;

  function publish(): void {
    const held = [...jobs.values()];
    const failure = held.findLast((job) => job.failure)?.failure;
    const isSaving = underWay.size > 0 || held.some((job) => job.timer);
    const status = isSaving ? 'saving' : failure ? 'error' : 'saved';
    if (status === 'saved') endReport();
    const next: SaveState = { status, hasFailed: Boolean(failure), error: failure?.message || null };
    markUnsaved(name, status !== 'saved');
    if (JSON.stringify(next) !== JSON.stringify(state.get())) state.set(next);
  }

  function report(error: unknown): void {
    if (!onFailure && watchers) return;
    isTold = true;
    if (onFailure) onFailure(error, retry);
    else reportUnwatched(error, retry);
  }

  function endReport(): void {
    isTold = false;
    withdrawReport(retry);
  }

  function replace(key: string, job: Job): Job {
    clearTimeout(jobs.get(key)?.timer);
    jobs.delete(key);
    jobs.set(key, job);
    return job;
  }

  function run(key: string, save: Save, repeatedAt?: number): Promise<boolean> {
    const job = replace(key, { save, repeatedAt });
    if (isHeld) {
      job.failure = UNANSWERED;
      publish();
      return Promise.resolve(false);
    }
    const signIn = currentSignIn();
    const isNewest = () => jobs.get(key) === job;
    const outcome = inLane(oneChain ? name : `${name}:${key}`, async () => {
      if (!underWay.has(job) && !isNewest()) return false;
      try {
        await save({ isNewest });
        if (isNewest()) jobs.delete(key);
        return true;
      } catch (error) {
        const isSignedOut = isUnauthorized(error) && underWay.has(job) && endRefusedSignIn(signIn);
        if (isNewest()) job.failure = { message: errorText(error, ''), isTransient: isTransient(error) };
        const isNews = !(repeatedAt && isTold && isTransient(error));
        if (isNewest() && !isSignedOut && isNews) report(error);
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
    isHeld = false;
    for (const job of jobs.values()) clearTimeout(job.timer);
    jobs.clear();
    underWay.clear();
    publish();
  }

  /** Keeps what isn't saved until the same account is back. Drafts that the saves read have to last as long. */
  function hold(): void {
    isHeld = true;
    // New jobs, so that a late answer to an old one is ignored.
    for (const [key, { save, timer, failure = UNANSWERED }] of jobs) {
      clearTimeout(timer);
      jobs.set(key, { save, failure });
    }
    underWay.clear();
    publish();
    endReport();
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
    isHeld = false;
    // What the pages read meanwhile may lack it.
    if (jobs.size) void flush().then(rereadAccountData);
  });
  unloading.on(sendAll);
  serviceAnswered.on(() => {
    const now = Date.now();
    for (const [key, { save, failure, repeatedAt = -REPEAT_MS }] of [...jobs])
      if (failure?.isTransient && now - repeatedAt >= REPEAT_MS) void run(key, save, now);
  });

  return {
    state,
    run: (key, save) => run(key, save),
    retry,
    flush,
    clear,
    schedule(key, delayMs, save) {
      if (delayMs <= 0) return void run(key, save);
      replace(key, { save, timer: setTimeout(() => void run(key, save), delayMs) });
      publish();
    },
    watch() {
      watchers++;
      endReport();
      retry();
      return () => {
        watchers--;
        sendAll();
      };
    },
  };
}

/**
 * For a setting that is in force at once, saved or not. The first attempt doesn't wait for its turn in the queue: "off"
 * has to silence the stream while the save of "on" still hangs. The main process keeps the order.
 */
export function saveAtOnce(
  queue: Pick<SaveQueue, 'run'>,
  key: string,
  ask: () => Promise<Answer<unknown>>,
): Promise<boolean> {
  const send = async () => unwrapIpc(await ask());
  const signIn = currentSignIn();
  let first: Promise<unknown> | null = send();
  first.catch(() => {});
  return queue.run(key, () => {
    // Its refusal may be older than the sign-in for which the queue sends it again.
    const attempt = (signIn === currentSignIn() && first) || send();
    first = null;
    return attempt;
  });
}

/** The queue's state and operations for the page that shows its `SaveStatus`. Leaving sends all that isn't saved. */
export function useSaveQueue(queue: SaveQueue) {
  useEffect(() => queue.watch(), [queue]);
  const { run, schedule, retry, flush } = queue;
  return { ...useObservable(queue.state), run, schedule, retry, flush };
}
