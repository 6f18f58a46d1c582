// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { LazyPage } from './lazy-page.tsx';
import { forgetFailedLoads, lazyPage } from './lazy-page.tsx';
import { ViewShell } from './view-shell.tsx';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const open = (Page: LazyPage<{ name: string }>) =>
  act(async () => {
    render(
      <ViewShell
        skeleton="Loading"
        errorFallback={({ reset }) => (
          <button
            type="button"
            onClick={() => {
              forgetFailedLoads();
              reset();
            }}
          >
            Try again
          </button>
        )}
      >
        <Page name="sounds" />
      </ViewShell>,
    );
  });
const Page = ({ name }: { name: string }) => <p>All {name}</p>;

test('code that came before its first use is there at once', async () => {
  const load = vi.fn(async () => Page);
  const Lazy = lazyPage(load);
  Lazy.preload();
  await load.mock.results[0]?.value;
  render(<Lazy name="sounds" />);
  expect(screen.getByText('All sounds')).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(1);
});

test('code that could not be loaded is asked for again by the next try, and not before', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const load = vi.fn(async () => Page).mockRejectedValueOnce(new Error('Failed to fetch'));
  const Lazy = lazyPage(load);
  Lazy.preload();
  await open(Lazy);
  expect(load).toHaveBeenCalledTimes(1);
  await act(async () => void fireEvent.click(screen.getByText('Try again')));
  expect(screen.getByText('All sounds')).toBeTruthy();
});
