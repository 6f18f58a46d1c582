// @vitest-environment happy-dom

import { act, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { KeyboardQueueStatus } from '#shared/games/keyboard.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { KeyboardDispatchError } from './keyboard-dispatch-error.tsx';

/**
 * Builds a queue status whose only varying part is lastError: null gives no error, 'isles' gives
 * the message 'No key for isles'.
 */
const status = (gameId: string | null): KeyboardQueueStatus => ({
  depth: 0,
  running: false,
  enabled: true,
  lastError: gameId ? { gameId, message: `No key for ${gameId}` } : null,
});

// Pins two rules: a pushed status outranks a query answer that arrives after it, and another
// game's error isn't shown here.
test('a game shows its own failed key press, by the newest word', async () => {
  vi.useFakeTimers();
  const answer = deferred<IpcResult<KeyboardQueueStatus>>();
  renderPage(<KeyboardDispatchError gameId="isles" />, {
    api: { getKeyboardQueueStatus: () => answer.promise },
  });
  await push('onKeyboardQueueStatus', status(null));
  // The query was asked first but answers last, so its 'isles' error is stale and must not raise
  // the alert.
  await act(async () => answer.resolve(ok(status('isles'))));
  await act(() => vi.advanceTimersByTimeAsync(0));
  vi.useRealTimers();
  expect(screen.queryByRole('alert')).toBeNull();
  await push('onKeyboardQueueStatus', status('isles'));
  expect((await screen.findByRole('alert')).textContent).toContain('No key for isles');
  // The newest error now belongs to 'harbor', so the alert for 'isles' has to go.
  await push('onKeyboardQueueStatus', status('harbor'));
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
});
