/*
 * Keeps the state behind the always-read list and turns what is typed into a viewer to add. A
 * submitted name is tidied and checked, a pending removal of the same name is finished, and only
 * then is the add sent. Removals live in a shared store outside the hook, so the list still holds
 * a removed viewer while the count leaves it out.
 */
import { useEffect, useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { useRecordWrite } from '#launcher/data/saving/record-write.ts';
import { addTtsViewer, switchTtsViewer, useTtsViewers } from '#launcher/data/tts-viewers.ts';
import { useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { finishRemoval, finishRemovals, removals } from './removals.ts';

export interface AddViewerForm {
  username: string;
  /** Null: a random voice for each message. */
  voice: string | null;
  error: string | null;
  busy: boolean;
}

const EMPTY_ADD: AddViewerForm = { username: '', voice: null, error: null, busy: false };

/** The name in a pasted profile address, such as "https://www.tiktok.com/@name?lang=en". */
const PROFILE_ADDRESS = /^\S*?(?:\/@|(?:twitch\.tv|kick\.com)\/)([^/?#\s]+)\S*$/;

/**
 * Normalising comes first, so that a full-width "＠" becomes a plain "@" and is stripped with the
 * others: "＠ｍｉｒａ１" gives "mira1". Text that isn't a profile address passes the last step
 * unchanged.
 */
export const handleOf = (typed: string): string =>
  typed
    .normalize('NFKC')
    .replace(/^[\s@]+/, '')
    .trimEnd()
    .replace(PROFILE_ADDRESS, '$1');

function whyNotAdded(error: unknown): string {
  if (!(error instanceof IpcError)) return t("Couldn't add this viewer. Try again.");
  return error.code === 'DUPLICATE' ? t('This user is already on the list.') : error.message;
}

export function toggleOverride({ id, tiktokUsername: name }: TtsUserOverride, enabled: boolean): void {
  switchTtsViewer({ id, enabled }).catch(() =>
    notify.error(t("Couldn't change @{name}", { name }), {
      description: t('Nothing was changed. Try again.'),
    }),
  );
}

/** The always-read list, and the form that adds to it. */
export function useViewers() {
  const { data: list, isError, refetch } = useTtsViewers();
  const removing = useObservable(removals);
  const add = useRecordWrite(addTtsViewer, { showsOwnErrors: true });
  const [form, setForm] = useState(EMPTY_ADD);
  const editForm = (change: Partial<AddViewerForm>) => setForm((before) => ({ ...before, ...change }));
  // Returned as the cleanup, so it runs when the component using this hook unmounts, not after
  // each render.
  useEffect(() => finishRemovals, []);

  async function submitForm(): Promise<void> {
    const handle = handleOf(form.username);
    // Keeps a second submit, such as Enter pressed twice, from sending the name again.
    if (form.busy) return;
    if (!handle) return editForm({ error: t('Username is required.') });
    if (/\s/.test(handle)) return editForm({ error: t('No spaces in the username') });
    editForm({ busy: true, error: null });
    // Somebody who was just removed would still count as a duplicate.
    const namesake = list?.find(
      ({ tiktokUsername }) => tiktokUsername.toLowerCase() === handle.toLowerCase(),
    );
    if (namesake) await finishRemoval(namesake.id);
    // Both outcomes are handled here, so a refused add ends as text in the form and not as a
    // rejection. Success also puts the voice back to random, even when a newly typed name is kept.
    await add.mutateAsync({ tiktokUsername: handle, voice: form.voice }).then(
      // The next name may have been begun meanwhile.
      () =>
        setForm(({ username }) => ({ ...EMPTY_ADD, username: username === form.username ? '' : username })),
      (error) => editForm({ busy: false, error: whyNotAdded(error) }),
    );
  }

  // A failed refetch with a list at hand isn't reported as a failure, and the count is undefined
  // until there is a list.
  return {
    list,
    hasFailed: isError && !list,
    reload: () => void refetch(),
    removing,
    count: list?.filter(({ id }) => !removing.has(id)).length,
    form,
    editForm,
    submitForm,
  };
}

export type Viewers = ReturnType<typeof useViewers>;
