// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { APP_STATUS_POLL_MS } from '#launcher/data/system.ts';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { AppStatus } from '#shared/app/content.ts';
import { fail, ok } from '#shared/result.ts';
import { AppStatusGate } from './app-status-gate.tsx';

const status = (active: boolean) =>
  ok(partial<AppStatus>({ maintenance: { active, message: 'Back at noon' } }));
const api = {
  getAppStatus: vi.fn<Api['getAppStatus']>(async () => status(false)),
  getAppVersion: async () => ({ version: '1.0.0', dev: true }),
  getLiveStatus: async () => ok(liveStatus()),
} satisfies ApiStubs;

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const poll = () => pass(APP_STATUS_POLL_MS + 10);
const field = () => screen.getByLabelText('Reply') as HTMLInputElement;

beforeEach(async () => {
  vi.useFakeTimers();
  renderPage(<AppStatusGate>{() => <input aria-label="Reply" />}</AppStatusGate>, { api });
  await pass(10);
});
afterEach(() => {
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
