// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { KeyboardQueueStatus } from '#shared/games/keyboard.ts';
import { ok } from '#shared/result.ts';

const status = (gameId: string | null): KeyboardQueueStatus => ({
  depth: 0,
  running: false,
  enabled: true,
  lastError: gameId ? { gameId, message: `No key for ${gameId}` } : null,
});
let pushKeyboard = (_: KeyboardQueueStatus) => {};
let answer = (_: unknown) => {};
vi.stubGlobal('api', {
  onKeyboardQueueStatus: (listener: typeof pushKeyboard) => {
    pushKeyboard = listener;
    return () => {};
  },
  getKeyboardQueueStatus: () => new Promise((resolve) => (answer = resolve)),
});
const { KeyboardDispatchError } = await import('./keyboard-dispatch-error.tsx');

afterEach(cleanup);

test('a game shows its own failed key press, by the newest word', async () => {
  render(<KeyboardDispatchError gameId="isles" />);
  await act(async () => pushKeyboard(status(null)));
  await act(async () => answer(ok(status('isles'))));
  expect(screen.queryByRole('alert')).toBeNull();
  await act(async () => pushKeyboard(status('isles')));
  expect(screen.getByRole('alert').textContent).toContain('No key for isles');
  await act(async () => pushKeyboard(status('harbor')));
  expect(screen.queryByRole('alert')).toBeNull();
});
