// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { QuietSheet, SheetFooter } from '../sheet/sheet.tsx';
import { AppToaster } from './app-toaster.tsx';
import { notify } from './notify.ts';
import { useActionError } from './use-action-error.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(async () => {
  // The next test's toaster would show what is left.
  await pass(10_000);
  // The toasts left over need a mounted toaster to run out, so this comes after pass(), and pass()
  // needs the fake timers, so those go last.
  cleanup();
  vi.useRealTimers();
});
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const shows = (text: string) => screen.queryByText(text) !== null;

test('a failure stays longer than a success, and a newer toast takes the place of its namesake', async () => {
  render(<AppToaster />);
  notify.error('Not saved', { id: 'save', description: 'The disk is full.' });
  notify.success('Copied');
  await pass(1000);
  notify.error('Still not saved', { id: 'save' });
  await pass(1000);
  expect([shows('Not saved'), shows('The disk is full.'), shows('Still not saved')]).toEqual([
    false,
    false,
    true,
  ]);
  // After this, 6 s have passed: the success's 5 s are over, the error's 8 s are not. After the
  // next 4 s they are, even counted from the replacement at 1 s.
  await pass(4000);
  expect([shows('Copied'), shows('Still not saved')]).toEqual([false, true]);
  await pass(4000);
  expect(shows('Still not saved')).toBe(false);
});

test('a retry that fails at once is told again', async () => {
  const fails = () =>
    notify.error('Not saved', {
      id: 'save',
      action: {
        label: 'Retry',
        onClick() {
          // Withdrawing and showing the same id happen in one click, with no time between: the
          // withdrawal must hit the old toast and spare the new one.
          notify.withdraw('save');
          fails();
        },
      },
    });
  render(<AppToaster />);
  fails();
  await pass(100);
  fireEvent.click(screen.getByText('Retry'));
  await pass(1000);
  expect(shows('Not saved')).toBe(true);
  notify.withdraw('save');
  await pass(100);
  await pass(1000);
  expect(shows('Not saved')).toBe(false);
  fails();
  // The other way round, right after showing: the toast must not appear later, even if it hasn't
  // been taken from waitingToasts yet.
  notify.withdraw('save');
  await pass(1000);
  expect(shows('Not saved')).toBe(false);
});

test('toasts follow into the newest sheet, and back', async () => {
  const page = (open: boolean) => (
    <>
      {open && (
        <QuietSheet size="s" label="Sheet">
          …
        </QuietSheet>
      )}
      <AppToaster />
    </>
  );
  const { rerender } = render(page(false));
  notify.error('Not saved');
  await pass(100);
  rerender(page(true));
  expect(screen.getByRole('dialog').textContent).toContain('Not saved');
  rerender(page(false));
  expect(shows('Not saved')).toBe(true);
});

test('a toast stays above the buttons of the sheet that it lands on', async () => {
  const buttons = new DOMRect(100, innerHeight - 90, innerWidth - 200, 60);
  // Every HTML element gets this box, so the footer lies exactly where the toast would. Widened by
  // 1 px on each side, it spans -1 to 61 above the corner, and the toast goes to 61.
  const measured = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(buttons);
  onTestFinished(() => measured.mockRestore());
  render(
    <>
      <QuietSheet size="s" label="Sheet">
        <SheetFooter>…</SheetFooter>
      </QuietSheet>
      <AppToaster />
    </>,
  );
  notify.error('Not sent');
  await pass(100);
  expect(screen.getByText('Not sent').closest('li')?.style.bottom).toBe('61px');
});

test('a page’s failure shows for three seconds after the last one', async () => {
  const { result } = renderHook(useActionError);
  act(() => result.current.showActionError('first'));
  await pass(2000);
  act(() => result.current.showActionError('second'));
  // The second message came at 2 s and restarted the timer, so at 4 s it still shows, though the
  // first timer would have ended at 3 s; it goes at 5 s.
  await pass(2000);
  expect(result.current.actionError).toBe('second');
  await pass(1000);
  expect(result.current.actionError).toBeNull();
});
