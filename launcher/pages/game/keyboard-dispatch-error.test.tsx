// @vitest-environment happy-dom

import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { KeyboardQueueStatus } from '#shared/games/keyboard.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { KeyboardDispatchError } from './keyboard-dispatch-error.tsx';

const status = (gameId: string | null): KeyboardQueueStatus => ({
  depth: 0,
  running: false,
  enabled: true,
  lastError: gameId ? { gameId, message: `No key for ${gameId}` } : null,
});

test('a game shows its own failed key press, by the newest word', async () => {
  const answer = deferred<IpcResult<KeyboardQueueStatus>>();
  renderPage(<KeyboardDispatchError gameId="isles" />, {
    api: { getKeyboardQueueStatus: () => answer.promise },
  });
  await push('onKeyboardQueueStatus', status(null));
  await act(async () => answer.resolve(ok(status('isles'))));
  expect(screen.queryByRole('alert')).toBeNull();
  await push('onKeyboardQueueStatus', status('isles'));
  expect(screen.getByRole('alert').textContent).toContain('No key for isles');
  await push('onKeyboardQueueStatus', status('harbor'));
  expect(screen.queryByRole('alert')).toBeNull();
});
