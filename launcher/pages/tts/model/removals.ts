import { unloading } from '#launcher/data/saving/lanes.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { deleteTtsViewer } from '#launcher/data/tts-viewers.ts';
import { observable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';

export const UNDO_MS = 6000;

type Removal =
  { state: 'waiting'; timer: ReturnType<typeof setTimeout> } | { state: 'sent'; done: Promise<void> };

/** By viewer id. Outside the page, since a delete may still be under way when the page opens again. */
export const removals = observable<ReadonlyMap<string, Removal>>(new Map());

function note(id: string, removal: Removal | null): void {
  const next = new Map(removals.get());
  const before = next.get(id);
  if (before?.state === 'waiting') clearTimeout(before.timer);
  if (removal) next.set(id, removal);
  else next.delete(id);
  removals.set(next);
}

async function deleteViewer(id: string): Promise<void> {
  await deleteTtsViewer(id).catch(() =>
    notify.error(t("Couldn't remove this viewer"), {
      description: t("They're still on the list. Try again."),
    }),
  );
  note(id, null);
}

/** Ends the wait for Undo. Resolves once the viewer is gone or back. */
export async function finishRemoval(id: string): Promise<void> {
  const removal = removals.get().get(id);
  if (removal?.state !== 'waiting') return removal?.done;
  const done = deleteViewer(id);
  note(id, { state: 'sent', done });
  return done;
}

export function finishRemovals(): void {
  for (const id of removals.get().keys()) void finishRemoval(id);
}

export function removeOverride(id: string): void {
  if (!removals.get().has(id)) note(id, { state: 'waiting', timer: setTimeout(finishRemoval, UNDO_MS, id) });
}

export function undoRemove(id: string): void {
  if (removals.get().get(id)?.state === 'waiting') note(id, null);
}

unloading.on(finishRemovals);
accountForgotten.on(() => {
  for (const id of removals.get().keys()) note(id, null);
});
