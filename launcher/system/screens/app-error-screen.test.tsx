// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { markUnsaved } from '#launcher/data/saving/lanes.ts';
import { liveStatus } from '#launcher/testing/fixtures.ts';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import { QuietAppErrorScreen } from './app-error-screen.tsx';
import { screenBridge } from './testing/screen-bridge.ts';

const api = screenBridge();
const reload = vi.hoisted(() => vi.fn());
vi.mock('./reload.ts', () => ({ reload }));

afterEach(() => {
  vi.clearAllMocks();
});

test('Enter reloads the window, unless a button has the focus', async () => {
  const onRetry = vi.fn();
  renderPage(<QuietAppErrorScreen error={new Error('x')} onRetry={onRetry} />, { api });
  expect(document.activeElement?.textContent).toBe('Something went wrong');
  await userEvent.keyboard('{Enter}');
  expect(reload).toHaveBeenCalledOnce();
  screen.getByRole('button', { name: 'Try again' }).focus();
  await userEvent.keyboard('{Enter}');
  expect(onRetry).toHaveBeenCalledOnce();
  expect(reload).toHaveBeenCalledOnce();
});

test('after a crash there is nothing to draw again', () => {
  renderPage(<QuietAppErrorScreen kind="crash" error={new Error('x')} onRetry={() => {}} />, { api });
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('the details can be handed over, with the number of the request', async () => {
  vi.setSystemTime(new Date(2026, 2, 2, 14, 5));
  renderPage(<QuietAppErrorScreen error={new IpcError('NOT_FOUND', 'No such page', 'req-7')} />, { api });
  await userEvent.click(screen.getByText('Technical details'));
  await userEvent.click(screen.getByRole('button', { name: 'Copy details' }));
  expect(api.copyText.mock.lastCall).toEqual([
    expect.stringMatching(
      /^Kelvori\nError: NOT_FOUND — No such page\nRequest: req-7\nWhen: Today at 2:05\sPM\nApp: v2\.3\.0/,
    ),
  ]);
  await screen.findByRole('button', { name: 'Copied' });
  vi.useRealTimers();
});

test('what is said about quitting follows the stream, and what is unsaved', async () => {
  renderPage(<QuietAppErrorScreen error={new Error('x')} />, { api });
  screen.getByText('It’s fine to close the app. Your setup is saved.');
  act(() => markUnsaved('edit', true));
  screen.getByText('Keep Kelvori open: your unsaved changes wait.');
  act(() => markUnsaved('edit', false));
  await act(async () => {});
  await push('onLiveStatus', liveStatus({ state: 'connected', gameId: 'gone-from-the-catalogue' }));
  screen.getByText('Gifts keep firing. Reloading won’t interrupt them.');
  screen.getByText('Quitting ends your LIVE connection and stops gifts.');
});
