import type { SetStateAction } from 'react';
import { useEffect, useLayoutEffect, useSyncExternalStore } from 'react';
import { createEmitter, observable, useObservable } from '#launcher/kit/observable.ts';
import { accountForgotten } from '../sign-in.ts';
import type { SaveState } from './save-queue.ts';
import { createSaveQueue } from './save-queue.ts';

const AUTOSAVE_MS = 450;

/** Names a draft from the general to the particular, like a query key: `['overlay', id, gameId]`. */
type DraftKey = readonly string[];

interface Source<T> {
  stored: T;
  save(draft: T): Promise<unknown>;
  delayMs: number;
}

/** Some draft's state has changed. */
const stateChanged = createEmitter();

function createAutosave<T>(initial: Source<T>) {
  const queue = createSaveQueue();
  /** Null while the stored value is shown. */
  const edit = observable<{ draft: T } | null>(null);
  const wasEdited = observable(false);
  let source = initial;
  let seenJson = JSON.stringify(initial.stored);
  /** What the service holds, as far as is known. After a failure it isn't: only the answer may have been lost. */
  let savedJson: string | null = seenJson;
  let removal: Promise<unknown> | null = null;
  let views = 0;
  /** The stored value changed while the draft couldn't follow. */
  let isBehind = false;

  const isSaved = () => queue.state.get().status === 'saved';

  async function send(): Promise<void> {
    if (removal) await removal;
    const edited = edit.get();
    const json = JSON.stringify(edited?.draft);
    if (!edited || json === savedJson) return;
    savedJson = null;
    try {
      await source.save(edited.draft);
      if (edit.get()) savedJson = json;
    } catch (error) {
      savedJson = null;
      throw error;
    }
  }

  function forgetEdit(): void {
    edit.set(null);
    wasEdited.set(false);
    savedJson = seenJson;
  }

  function drop(): void {
    forgetEdit();
    queue.clear();
  }

  function catchUp(): void {
    if (!isBehind || !isSaved()) return;
    isBehind = false;
    edit.set(null);
  }

  queue.state.subscribe(() => {
    stateChanged.emit();
    if (!isSaved()) return;
    // The query cache hands the last answer to its views a timer tick later.
    if (views) setTimeout(catchUp);
    else forgetEdit();
  });
  accountForgotten.on((cause) => {
    if (cause !== 'expiry' || removal) drop();
    removal = null;
  });

  return {
    queue,
    edit,
    wasEdited,
    setDraft(next: SetStateAction<T>): void {
      const { draft: before } = edit.get() ?? { draft: source.stored };
      const draft = next instanceof Function ? next(before) : next;
      const json = JSON.stringify(draft);
      if (json === JSON.stringify(before)) return;
      queue.schedule('draft', json === savedJson ? 0 : source.delayMs, send);
      edit.set({ draft });
      wasEdited.set(true);
    },
    /** A changed stored value replaces the draft only when all of it is saved. */
    follow(next: Source<T>): void {
      source = next;
      const json = JSON.stringify(next.stored);
      if (json === seenJson) return;
      seenJson = json;
      if (savedJson !== null) savedJson = json;
      isBehind = true;
      catchUp();
    },
    open(): () => void {
      views++;
      const leave = queue.watch();
      return () => {
        views--;
        leave();
        if (!views && isSaved()) forgetEdit();
      };
    },
    holdBack(until: Promise<unknown>): void {
      removal = until
        .then(drop, () => {})
        .finally(() => {
          removal = null;
        });
    },
  };
}

type Autosave<T> = ReturnType<typeof createAutosave<T>>;

const autosaves = new Map<string, Pick<Autosave<unknown>, 'holdBack' | 'queue'>>();
const idOf = (key: DraftKey): string => key.map((part) => JSON.stringify(part)).join('');
const autosavesUnder = (key: DraftKey) =>
  [...autosaves].flatMap(([id, autosave]) => (id.startsWith(idOf(key)) ? autosave : []));

function autosaveOf<T>(key: DraftKey, source: Source<T>): Autosave<T> {
  const id = idOf(key);
  if (!autosaves.has(id)) autosaves.set(id, createAutosave(source));
  // A key always names the same kind of value.
  return autosaves.get(id) as Autosave<T>;
}

/**
 * A draft of `stored` that saves itself. It lives outside the component until it is saved or the sign-in ends.
 * `save` rejects on failure and puts its answer into the cache, from where `stored` follows: use a `recordWrite`.
 */
export function useAutosave<T>(
  key: DraftKey,
  stored: T,
  save: (draft: T) => Promise<unknown>,
  delayMs = AUTOSAVE_MS,
) {
  const source = { stored, save, delayMs };
  const autosave = autosaveOf(key, source);
  useLayoutEffect(() => autosave.follow(source));
  useEffect(() => autosave.open(), [autosave]);

  const edit = useObservable(autosave.edit);
  const wasEdited = useObservable(autosave.wasEdited);
  const { status, error } = useObservable(autosave.queue.state);
  return {
    draft: edit ? edit.draft : stored,
    /** Merge a partial change with the function form: two controls can change in one tick. */
    setDraft: autosave.setDraft,
    status: wasEdited ? status : ('idle' as const),
    error,
    /** Saves now, also after a failure. Resolves to whether everything is saved. */
    flush: autosave.queue.flush,
  };
}

const WORST_FIRST = ['error', 'saving'] as const;

/** How all drafts whose key begins with `key` stand, also those that no view shows. */
export function useDraftsState(key: DraftKey) {
  const status = useSyncExternalStore(stateChanged.on, (): SaveState['status'] => {
    const states = autosavesUnder(key).map(({ queue }) => queue.state.get().status);
    return WORST_FIRST.find((state) => states.includes(state)) ?? 'saved';
  });
  const retry = () => void Promise.all(autosavesUnder(key).map(({ queue }) => queue.flush()));
  return { status, retry };
}

/**
 * Deletes what drafts belong to. Those whose key begins with `key` are held back meanwhile, dropped when `remove`
 * succeeds, and saved after all when it fails.
 */
export function removeWithDrafts<T>(key: DraftKey, remove: () => Promise<T>): Promise<T> {
  const removal = remove();
  for (const autosave of autosavesUnder(key)) autosave.holdBack(removal);
  return removal;
}
