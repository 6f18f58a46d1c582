import { reasonOf } from '#launcher/data/error-words.ts';
import { createSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { observable } from '#launcher/kit/observable.ts';

/** Every save of the page. Each key keeps its own failure, also while the page is closed. */
export const settingsSaves = createSaveQueue();

/** Saves a choice, unless a newer one of its key came while it waited. */
export const track = (key: string, save: () => Promise<unknown>): Promise<boolean> =>
  settingsSaves.run(key, async ({ isNewest }) => isNewest() && save());

interface ChoiceState<T> {
  /** What is being saved. */
  pending?: { value: T };
  /** Why the newest choice wasn't saved. */
  error?: string;
}

/** A choice whose control shows how its save goes. Only the newest save changes that. */
export function trackedChoice<T>(key: string, save: (value: T) => Promise<unknown>) {
  const state = observable<ChoiceState<T>>({});
  accountForgotten.on(() => state.set({}));

  function choose(value: T): void {
    state.set({ pending: { value } });
    void settingsSaves.run(key, async ({ isNewest }) => {
      if (!isNewest()) return;
      // A retry starts here.
      state.set({ pending: { value } });
      try {
        await save(value);
        if (isNewest()) state.set({});
      } catch (error) {
        if (isNewest()) state.set({ error: reasonOf(error) });
        throw error;
      }
    });
  }
  return { state, choose };
}
