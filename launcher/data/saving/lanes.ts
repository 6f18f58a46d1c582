import { createEmitter, observable } from '#launcher/kit/observable.ts';
import { keyedQueue, singleFlight } from '#shared/async.ts';
import { accountForgotten } from '../sign-in.ts';

/** The streamer is about to leave: whatever waits is sent now. */
export const unloading = createEmitter();

/** What the service doesn't have yet: writes without an answer, and queues that hold more. */
export const unsaved = observable<ReadonlySet<unknown>>(new Set());

export function markUnsaved(holder: unknown, isUnsaved: boolean): void {
  const holders = new Set(unsaved.get());
  if (holders.has(holder) === isUnsaved) return;
  if (isUnsaved) holders.add(holder);
  else holders.delete(holder);
  unsaved.set(holders);
}

/** Counts a write as unsaved until it is answered. Those in a lane are counted by it. */
export function untilAnswered<T>(write: Promise<T>): Promise<T> {
  const end = () => markUnsaved(write, false);
  markUnsaved(write, true);
  write.then(end, end);
  return write;
}

let queue = keyedQueue();
let signIn = new AbortController();
let isUnloading = false;
/** Writes under way no longer wait for what they read first. */
const leaving = createEmitter();
const waiting = new Set<() => unknown>();

/**
 * Runs `work` after all earlier work of its lane. Work belongs to the sign-in that asked for it: once that has
 * ended it doesn't start, `ended` is aborted, and the promise never settles, so no caller goes on in the next account.
 */
export function inLane<T>(lane: string, work: (ended: AbortSignal) => Promise<T>): Promise<T> {
  const ended = signIn.signal;
  return new Promise((resolve, reject) => {
    let running: Promise<void> | undefined;
    const start = async () => {
      waiting.delete(start);
      if (ended.aborted) return;
      running ??= work(ended).then(
        (result) => void (ended.aborted || resolve(result)),
        (error) => void (ended.aborted || reject(error)),
      );
      await running;
    };
    waiting.add(start);
    void untilAnswered(queue(lane, start));
    if (isUnloading) void start();
  });
}

accountForgotten.on(() => {
  signIn.abort();
  signIn = new AbortController();
  // A write that hangs mustn't hold up the next account's.
  queue = keyedQueue();
  waiting.clear();
  // Queues that still hold something come back by themselves.
  unsaved.set(new Set());
});

/**
 * For what a question asks about, since that can be left and opened again while the write is under way. Asked for again,
 * it isn't sent again: a second removal would find nothing to remove, and a second new link would end the first.
 */
export function sentOnce<Input, Result>(write: (input: Input) => Promise<Result>) {
  const start = () => singleFlight(write, (input) => JSON.stringify(input));
  let send = start();
  // What never settles mustn't hold up the next account's.
  accountForgotten.on(() => {
    send = start();
  });
  return (input: Input) => send(input);
}

/** Some fields report what was typed only when they are left. */
export function leaveField(): void {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur();
}

/** Sends what waits and what has failed. */
export function saveNow(): void {
  leaveField();
  unloading.emit();
}

/**
 * For the last chance to send: nobody will be there for an answer, so whatever waits for one goes now, oldest first.
 * Call it before a log-out, and before asking the main process to quit: the windows that it closes get no unload events.
 */
export function sendUnsaved(): void {
  isUnloading = true;
  // Those writes are older than all that waits.
  leaving.emit();
  for (const start of waiting) start();
  saveNow();
  // The navigation may still be refused.
  setTimeout(() => {
    isUnloading = false;
  });
}

/** What `answer` gives, or `instead` as soon as the streamer leaves: nobody will be there to go on with the answer. */
export function unlessLeaving<T>(answer: Promise<T>, instead: T | undefined): Promise<T> {
  if (instead === undefined) return answer;
  return new Promise((resolve, reject) => {
    const stop = leaving.on(() => resolve(instead));
    if (isUnloading) resolve(instead);
    answer.then(resolve, reject).finally(stop);
  });
}

// During a reload, what is sent at `pagehide` no longer reaches the main process.
addEventListener('beforeunload', sendUnsaved);
addEventListener('pagehide', sendUnsaved);
