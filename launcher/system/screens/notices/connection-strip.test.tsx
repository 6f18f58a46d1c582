// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { ConnectionStatus } from '#shared/account/connection.ts';

let pushConnection = (_: ConnectionStatus) => {};
const retryConnection = vi.fn();
vi.stubGlobal('api', {
  onConnectionStatus: (listener: typeof pushConnection) => {
    pushConnection = listener;
    return () => {};
  },
  getConnectionStatus: async () => ({ state: 'ok' }),
  retryConnection,
});
const { ConnectionStrip } = await import('./connection-strip.tsx');

afterEach(cleanup);

test('the strip says who can’t be reached, asks once at a time, and goes with the trouble', async () => {
  await act(async () => void render(<ConnectionStrip />));
  await act(async () => pushConnection({ state: 'degraded', cause: 'server', since: 0 }));
  screen.getByRole('region', { name: 'Servers not responding' });
  await act(async () => pushConnection({ state: 'degraded', cause: 'net', since: 0 }));
  screen.getByRole('region', { name: 'Connection lost' });

  let retried = (_: ConnectionStatus) => {};
  retryConnection.mockReturnValue(new Promise((resolve) => (retried = resolve)));
  const button = screen.getByRole('button', { name: 'Try now' });
  act(() => button.click());
  act(() => button.click());
  expect(retryConnection).toHaveBeenCalledOnce();
  await act(async () => retried({ state: 'ok' }));
  expect(screen.queryByRole('region')).toBeNull();
});
