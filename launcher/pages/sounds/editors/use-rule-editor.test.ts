// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { authEvents } from '#launcher/data/sign-in.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { SoundDraft } from '../model/drafts.ts';
import { newSoundDraft } from '../model/drafts.ts';
import type { KeptRule } from './kept-drafts.ts';
import { useRuleEditor } from './use-rule-editor.ts';

/**
 * The id makes a save take the update path instead of create.
 */
const STORED = { ...newSoundDraft({ audioUploadId: 'bell' }), id: 'rule' };

/**
 * Mounts the editor on a stored rule with an update that stays pending until answer() is called,
 * so that a test can act in the middle of a save.
 */
function openEditor() {
  // One promise serves each update: once it is answered, later saves finish without waiting.
  const answer = deferred<void>();
  const update = vi.fn((_draft: SoundDraft, _change: object) => answer.promise);
  const onClose = vi.fn();
  const kept = createKeptDraft<KeptRule<SoundDraft>>(() => ({ kind: 'soundboard' }));
  const hook = renderPageHook(
    (rules: (typeof STORED)[]) =>
      useRuleEditor<SoundDraft, typeof STORED>({
        ...{ rules, update, onClose },
        opened: STORED,
        draft: STORED,
        kept,
        draftOf: (rule) => rule,
        // Having no problems lets a save get as far as the update.
        problemsOf: () => [],
        create: async () => STORED,
      }),
    { api: {}, initialProps: [STORED] },
  );
  // Reads the latest result on each call, because a render replaces the object that the hook
  // returned before.
  const editor = () => hook.result.current;
  return {
    ...hook,
    editor,
    kept,
    update,
    onClose,
    // The promise of submit is dropped on purpose. It settles only after the answer, so waiting
    // for it here would hang the test.
    save: () => act(async () => void editor().submit()),
    answer: () => act(async () => answer.resolve()),
  };
}

test('what is changed during a save stays, and counts against what was sent', async () => {
  const { editor, save, answer, update, onClose } = openEditor();
  act(() => editor().set({ enabled: false }));
  await save();
  // The draft now equals the rule as opened, but differs from what was just sent. That difference
  // keeps the sheet open after the answer.
  act(() => editor().set({ enabled: true }));
  await answer();
  expect(onClose).not.toHaveBeenCalled();

  await save();
  // The second change holds enabled: true because it is compared with the false sent before.
  // Compared with the rule as opened, it would have been left out.
  expect(update.mock.calls.map(([, change]) => change)).toEqual([
    { id: 'rule', enabled: false },
    { id: 'rule', enabled: true },
  ]);
  expect(onClose).toHaveBeenCalledOnce();
});

test('an answer after the editor has closed closes nothing else', async () => {
  const { save, answer, unmount, onClose } = openEditor();
  await save();
  unmount();
  await answer();
  expect(onClose).not.toHaveBeenCalled();
});

test('an earlier write that is answered late is not undone, and edits stay', async () => {
  const { editor, rerender, save, update } = openEditor();
  act(() => editor().set({ volume: 0.5 }));
  rerender([{ ...STORED, enabled: false, cooldownMs: 5000 }]);
  await save();
  // Enabled and the wait follow the new rule, and the edited volume stays. The change is the id
  // alone, since enabled matches the rule that has just arrived.
  expect(update).toHaveBeenCalledWith(
    { ...STORED, enabled: false, cooldownMs: 5000, volume: 0.5 },
    { id: 'rule' },
  );
});

// The draft starts with "bell", so picking "bell" leaves the field as it was and the upload may
// fill it, while "horn" counts as another choice. An upload without an id ends the save before any
// update.
test.each([
  { name: 'is saved with its sound', uploaded: 'new', picked: 'bell', saved: ['new'] },
  { name: 'leaves a sound that was picked meanwhile', uploaded: 'new', picked: 'horn', saved: ['horn'] },
  { name: 'stops the save when it fails', uploaded: undefined, picked: 'bell', saved: [] },
])('an upload under way $name', async ({ uploaded, picked, saved }) => {
  const { editor, save, update } = openEditor();
  const upload = deferred<string | undefined>();
  // Called before the pick, so "bell" is the value that the editor later compares with.
  editor().setWhenUploaded('audioUploadId', upload.promise);
  act(() => editor().set({ audioUploadId: picked }));
  await save();
  await act(async () => upload.resolve(uploaded));
  expect(update.mock.calls.map(([draft]) => draft.audioUploadId)).toEqual(saved);
});

test('an expired sign-in leaves the edits behind for the next one', () => {
  const { editor, kept } = openEditor();
  authEvents.emit('logout');
  // Nothing was edited, so there is nothing to keep; the second logout comes after an edit.
  expect(kept.current).toBeNull();
  act(() => editor().set({ volume: 0.5 }));
  authEvents.emit('logout');
  expect(kept.current).toEqual({ opened: STORED, draft: { ...STORED, volume: 0.5 } });
});
