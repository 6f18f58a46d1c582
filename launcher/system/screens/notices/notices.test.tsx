// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { ConnectionStatus } from '#shared/connection.ts';
import type { KeyboardQueueStatus } from '#shared/keyboard.ts';
import { ok } from '#shared/result.ts';

/**
 * One status serves both cases: a game id yields an error for that game, and null yields a queue
 * without an error.
 */
const status = (gameId: string | null): KeyboardQueueStatus => ({
  depth: 0,
  running: false,
  enabled: true,
  lastError: gameId ? { gameId, message: `No key for ${gameId}` } : null,
});
/**
 * These three are placeholders until a component subscribes or asks. The stub below then puts the
 * component's own callbacks in their place, and the tests call those.
 */
let pushKeyboard = (_: KeyboardQueueStatus) => {};
let pushConnection = (_: ConnectionStatus) => {};
let answer = (_: unknown) => {};
const retryConnection = vi.fn();
vi.stubGlobal('api', {
  onKeyboardQueueStatus: (listener: typeof pushKeyboard) => {
    pushKeyboard = listener;
    return () => {};
  },
  // The question stays open until a test calls answer, so a push can be made to arrive before the
  // reply.
  getKeyboardQueueStatus: () => new Promise((resolve) => (answer = resolve)),
  onConnectionStatus: (listener: typeof pushConnection) => {
    pushConnection = listener;
    return () => {};
  },
  getConnectionStatus: async () => ({ state: 'ok' }),
  retryConnection,
});
/**
 * Static imports would be evaluated before the stub above exists. Loading the components here
 * guarantees that they find the api.
 */
const { KeyboardDispatchError } = await import('./keyboard-dispatch-error.tsx');
const { ConnectionStrip } = await import('./connection-strip.tsx');

afterEach(cleanup);

test('a game shows its own failed key press, by the newest word', async () => {
  render(<KeyboardDispatchError gameId="isles" />);
  await act(async () => pushKeyboard(status(null)));
  // This reply was asked for before the push but lands after it. Its error must not replace the
  // newer word that there is none.
  await act(async () => answer(ok(status('isles'))));
  expect(screen.queryByRole('alert')).toBeNull();
  await act(async () => pushKeyboard(status('isles')));
  expect(screen.getByRole('alert').textContent).toContain('No key for isles');
  // An error of another game takes the alert away from this one.
  await act(async () => pushKeyboard(status('harbor')));
  expect(screen.queryByRole('alert')).toBeNull();
});

test('the strip says who can’t be reached, asks once at a time, and goes with the trouble', async () => {
  await act(async () => void render(<ConnectionStrip />));
  await act(async () => pushConnection({ state: 'degraded', cause: 'server', since: 0 }));
  // getByRole throws when nothing matches, so the line is a check by itself.
  screen.getByRole('region', { name: 'Servers not responding' });
  await act(async () => pushConnection({ state: 'degraded', cause: 'net', since: 0 }));
  screen.getByRole('region', { name: 'Connection lost' });

  let retried = (_: ConnectionStatus) => {};
  // The retry stays pending, so the second click falls into a running one.
  retryConnection.mockReturnValue(new Promise((resolve) => (retried = resolve)));
  const button = screen.getByRole('button', { name: 'Try now' });
  act(() => button.click());
  act(() => button.click());
  expect(retryConnection).toHaveBeenCalledOnce();
  // No push follows here: the result of the retry alone has to remove the strip.
  await act(async () => retried({ state: 'ok' }));
  expect(screen.queryByRole('region')).toBeNull();
});
