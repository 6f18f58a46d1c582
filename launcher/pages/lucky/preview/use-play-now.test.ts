// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { usePlayNow } from './use-play-now.ts';

const PLAY = { kind: 'wheel', gameId: 'game', fireEvent: true } as const;

/**
 * Presses twice while the saves are still open and returns with both presses pending. The test
 * then chooses through `endSaves` how the saves end; `answer` is what the play request gets back.
 */
function pressWhileSaving(
  answer: Awaited<ReturnType<Api['luckyPlayNow']>> = ok({ status: 'queued', ahead: 2 }),
) {
  const saves = deferred<boolean>();
  const luckyPlayNow = vi.fn(async () => answer);
  // Each flush returns the same open promise, so nothing can get past the save step early.
  const { result, unmount } = renderPageHook(() => usePlayNow(() => saves.promise), {
    api: { luckyPlayNow },
  });
  const presses: Promise<void>[] = [];
  // Both calls come from the same render, before `isBusy` can have reached the second one. That
  // leaves the ref in the hook as the thing that stops it.
  act(() => void presses.push(result.current.playNow(PLAY), result.current.playNow(PLAY)));
  async function endSaves(areSaved: boolean): Promise<void> {
    // The saves settle first; awaiting the presses inside `act` then lets the notes and the busy
    // state land before the assertions.
    saves.resolve(areSaved);
    await act(() => Promise.all(presses));
  }
  return { result, unmount, luckyPlayNow, endSaves };
}

test('two presses during the saves play once, after them', async () => {
  const { result, luckyPlayNow, endSaves } = pressWhileSaving();
  expect(result.current.isBusy).toBe(true);
  expect(luckyPlayNow).not.toHaveBeenCalled();
  await endSaves(true);
  expect(luckyPlayNow).toHaveBeenCalledOnce();
  // `ahead: 2` from the default answer ends up in the title.
  expect(result.current).toMatchObject({ isBusy: false, note: { tone: 'info', title: 'Queued (2 ahead)' } });
});

test('nothing is played from a list that failed to save', async () => {
  const { result, luckyPlayNow, endSaves } = pressWhileSaving();
  await endSaves(false);
  expect(luckyPlayNow).not.toHaveBeenCalled();
  expect(result.current.note).toEqual({ tone: 'warn', title: "Couldn't save" });
});

test('nothing is played once the page or the game was left', async () => {
  const { unmount, luckyPlayNow, endSaves } = pressWhileSaving();
  // Leaves before the saves end. They then succeed, so it is the mounted check, not a failed save,
  // that has to stop the request.
  unmount();
  await endSaves(true);
  expect(luckyPlayNow).not.toHaveBeenCalled();
});

test('a failure is told, and frees the button', async () => {
  const { result, endSaves } = pressWhileSaving(fail('SERVER_ERROR', 'Out of order'));
  await endSaves(true);
  // The bare message as a title comes from the catch branch of the hook; a returned result would
  // have given one of the fixed texts.
  expect(result.current).toMatchObject({ isBusy: false, note: { tone: 'warn', title: 'Out of order' } });
});
