// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { done } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { QuietAppFallback } from './app-fallback.tsx';
import { screenBridge } from './testing/screen-bridge.ts';

test('an account that the service refuses can be left, a fault of the application can’t', async () => {
  const api = { ...screenBridge(), logout: vi.fn(async () => done) };
  const reset = vi.fn();
  const { unmount } = renderPage(<QuietAppFallback error={new Error('x')} reset={reset} />, { api });
  expect(screen.queryByRole('button', { name: 'Log Out' })).toBeNull();
  unmount();
  renderPage(<QuietAppFallback error={new IpcError('FORBIDDEN', 'Closed')} reset={reset} />, { api });
  await userEvent.click(screen.getByRole('button', { name: 'Log Out' }));
  expect([api.logout.mock.calls.length, reset.mock.calls.length]).toEqual([1, 1]);
});
