// @vitest-environment happy-dom
import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fail, ok } from '#shared/result.ts';

const status = (active: boolean) => ok({ maintenance: { active, message: 'Back at noon' } });
const api = {
  getAppStatus: vi.fn(async (): Promise<unknown> => status(false)),
  getAppVersion: async () => ({ version: '1.0.0', dev: true }),
  getLiveStatus: async () => ok({ state: 'disconnected' }),
};
vi.stubGlobal('api', api);
const { queryClient } = await import('#launcher/data/query-client.ts');
const { APP_STATUS_POLL_MS } = await import('#launcher/data/system.ts');
const { AppStatusGate } = await import('./app-status-gate.tsx');

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const poll = () => pass(APP_STATUS_POLL_MS + 10);
const field = () => screen.getByLabelText('Reply') as HTMLInputElement;

beforeEach(async () => {
  vi.useFakeTimers();
  render(
    <QueryClientProvider client={queryClient}>
      <AppStatusGate>{() => <input aria-label="Reply" />}</AppStatusGate>
    </QueryClientProvider>,
  );
  await pass(10);
});
afterEach(() => {
  cleanup();
  queryClient.clear();
  vi.useRealTimers();
});

test('maintenance puts the application away as it is, and gives it back by itself', async () => {
  fireEvent.change(field(), { target: { value: 'Half a sentence' } });
  api.getAppStatus.mockImplementation(async () => status(true));
  await poll();
  expect(screen.getByText('Back at noon')).toBeTruthy();
  expect(field().style.display).toBe('none');

  // No answer is no all-clear.
  api.getAppStatus.mockImplementation(async () => fail('NETWORK_ERROR', ''));
  await poll();
  expect(screen.getByText('Back at noon')).toBeTruthy();
  api.getAppStatus.mockImplementation(async () => status(false));
  await poll();
  expect(screen.queryByText('Back at noon')).toBeNull();
  expect([field().value, field().style.display]).toEqual(['Half a sentence', '']);
});
