// @vitest-environment happy-dom

import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { ConnectionStatus } from '#shared/account/connection.ts';
import { ConnectionStrip } from './connection-strip.tsx';

const retryConnection = vi.fn();
const api = {
  getConnectionStatus: async () => ({ state: 'ok' }),
  retryConnection,
} satisfies ApiStubs;

test('the strip says who can’t be reached, asks once at a time, and goes with the trouble', async () => {
  await act(async () => void renderPage(<ConnectionStrip />, { api }));
  await push('onConnectionStatus', { state: 'degraded', cause: 'server', since: 0 });
  screen.getByRole('region', { name: 'Servers not responding' });
  await push('onConnectionStatus', { state: 'degraded', cause: 'net', since: 0 });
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
