// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { KitHostContext } from '#launcher/kit/kit-host.ts';
import { screenBridge } from './testing/screen-bridge.ts';

const api = screenBridge();
vi.stubGlobal('api', api);
const reload = vi.hoisted(() => vi.fn());
vi.mock('./reload.ts', () => ({ reload }));
const { IpcError } = await import('#launcher/data/ipc-error.ts');
const { kitHost } = await import('#launcher/data/kit-host.ts');
const { QuietAppErrorScreen } = await import('./app-error-screen.tsx');

afterEach(() => {
  cleanup();
  vi.clearAllMocks();
});

test('Enter reloads the window, unless a button has the focus', async () => {
  const onRetry = vi.fn();
  render(<QuietAppErrorScreen error={new Error('x')} onRetry={onRetry} />);
  expect(document.activeElement?.textContent).toBe('Something went wrong');
  await userEvent.keyboard('{Enter}');
  expect(reload).toHaveBeenCalledOnce();
  screen.getByRole('button', { name: 'Try again' }).focus();
  await userEvent.keyboard('{Enter}');
  expect(onRetry).toHaveBeenCalledOnce();
  expect(reload).toHaveBeenCalledOnce();
});

test('after a crash there is nothing to draw again', () => {
  render(<QuietAppErrorScreen kind="crash" error={new Error('x')} onRetry={() => {}} />);
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('the details can be handed over, with the number of the request', async () => {
  vi.setSystemTime(new Date(2026, 2, 2, 14, 5));
  render(
    <KitHostContext value={kitHost}>
      <QuietAppErrorScreen error={new IpcError('NOT_FOUND', 'No such page', 'req-7')} />
    </KitHostContext>,
  );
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

test('what is said about quitting follows the stream', async () => {
  render(<QuietAppErrorScreen error={new Error('x')} />);
  screen.getByText('It’s fine to close the app. Your setup is saved.');
  act(() => api.goLive('gone-from-the-catalogue'));
  screen.getByText('Gifts keep firing. Reloading won’t interrupt them.');
  screen.getByText('Quitting ends your LIVE connection and stops gifts.');
});
