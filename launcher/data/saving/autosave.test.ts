// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { forgetAccountData } from '../query-client.ts';
import { removeWithDrafts, useAutosave } from './autosave.ts';
import { heldWrites, pass } from './testing/held-writes.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * `stored` plays the part of the query cache: an accepted write puts its answer there, and the
 * editor reads it back from there.
 */
function setUp() {
  const service = heldWrites<string>();
  const stored = observable('old');
  const open = () => {
    const view = renderPageHook(
      (game: string) =>
        useAutosave(['overlay', 'goal', game], useObservable(stored), async (draft) => {
          // The prefix reveals which record's `save` ran: a draft sent through the wrong one would
          // arrive as 'rally: new'.
          const answer = await service.send(game === 'isles' ? draft : `${game}: ${draft}`);
          stored.set(answer);
        }),
      { initialProps: 'isles' },
    );
    const type = (text: string) => act(() => view.result.current.setDraft(text));
    const shown = () => [view.result.current.draft, view.result.current.status];
    return { ...view, type, shown };
  };
  return { service, stored, open, editor: open(), toast: vi.spyOn(notify, 'error') };
}

test('changes of one tick make one save, and a cleaned answer ends as saved', async () => {
  const { service, editor } = setUp();
  expect(editor.shown()).toEqual(['old', 'idle']);
  // The second function must receive the first one's result: 'old' becomes 'older', then 'older '.
  act(() => {
    editor.result.current.setDraft((draft) => `${draft}er`);
    editor.result.current.setDraft((draft) => `${draft} `);
  });
  await pass(450);
  await service.accept('older ', 'older');
  // The draft gives way to the stored value in a timer after the save, so one more tick is needed
  // before 'older' shows.
  await pass(1);
  expect([service.sent, ...editor.shown()]).toEqual([['older '], 'older', 'saved']);
});

test('neither a poll nor an older answer takes an edit back', async () => {
  const { service, stored, editor } = setUp();
  editor.type('one');
  await pass(450);
  act(() => stored.set('polled'));
  expect(editor.shown()).toEqual(['one', 'saving']);
  editor.type('two');
  // This answers the first write while 'two' still waits, so the stored 'one' mustn't replace the
  // draft.
  await service.accept('one');
  expect(editor.shown()).toEqual(['two', 'saving']);
  await pass(450);
  await service.accept('two');
  // With nothing left to save, the editor follows the stored value again. The status stays 'saved'
  // because an edit was made in this view.
  act(() => stored.set('changed elsewhere'));
  expect(editor.shown()).toEqual(['changed elsewhere', 'saved']);
});

test('going back to the stored value is sent only when another one went out', async () => {
  const { service, editor } = setUp();
  editor.type('new');
  // Equal to what the service is known to hold, so the queue finishes without a request.
  editor.type('old');
  await pass(450);
  expect([service.sent, ...editor.shown()]).toEqual([[], 'old', 'saved']);

  editor.type('new');
  await pass(450);
  // Once 'new' has gone out, it is unknown what the service holds, as a refusal may hide a write
  // that took effect. 'old' must therefore be sent even though it is the stored value.
  editor.type('old');
  await service.refuse('new');
  await pass(450);
  expect(service.sent).toEqual(['new', 'old']);
});

test('a save that fails after leaving is told, and the editor that comes back goes on with it', async () => {
  const { service, open, editor, toast } = setUp();
  editor.type('new');
  editor.unmount();
  await service.refuse('new');
  // No view is left to show the error, so a toast does.
  expect(toast).toHaveBeenCalledOnce();

  const again = open();
  await service.refuse('new');
  expect(again.result.current).toMatchObject({ draft: 'new', status: 'error', error: 'Refused new' });
  for (const [answer, isSaved] of [
    [service.refuse, false],
    [service.accept, true],
  ] as const) {
    // Awaited only after the answer, because `flush` settles once the write has been answered.
    const flushed = again.result.current.flush();
    await answer('new');
    expect(await flushed).toBe(isSaved);
  }
});

test('a change of key saves the former draft to its own record', async () => {
  const { service, editor } = setUp();
  editor.type('new');
  // The former draft goes out through its own `save`, hence 'new' without a prefix, and the new
  // key starts untouched.
  editor.rerender('rally');
  await pass();
  expect([service.sent, ...editor.shown()]).toEqual([['new'], 'old', 'idle']);
});

test.each([
  ['accept', []],
  ['refuse', ['new']],
] as const)('an edit waits for the removal of its record: %s', async (answer, sent) => {
  const { service, editor } = setUp();
  const removal = heldWrites<string>();
  editor.type('new');
  // The shorter key covers the editor's draft by prefix. The empty `catch` takes up the rejection
  // in the refused case, which would otherwise be unhandled.
  removeWithDrafts(['overlay', 'goal'], () => removal.send('goal')).catch(() => {});
  await pass(450);
  // The delay has run out, yet the write waits for the removal's outcome: success drops the draft,
  // failure lets it go out.
  expect(service.sent).toEqual([]);
  await removal[answer]('goal');
  editor.unmount();
  await pass(450);
  expect(service.sent).toEqual(sent);
});

test('the next account never sees the draft', async () => {
  const { service, open, editor } = setUp();
  editor.type('private');
  act(forgetAccountData);
  editor.unmount();
  const next = open();
  // Lets the autosave delay pass, to show that no timer of the former account still sends.
  await pass(450);
  expect([service.sent, ...next.shown()]).toEqual([[], 'old', 'idle']);
});
