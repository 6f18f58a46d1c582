// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { KitHostContext } from './kit-host.ts';
import { QsPanelError, QsPanelLoading } from './panel-states.tsx';

// The tests below share one document, and a panel left over from an earlier one would give
// `getByRole` two buttons to choose from.
afterEach(cleanup);

// Covers both limits and the rounding: 0 is raised to 1, 2.5 is rounded down to 2, and 20 is cut
// to 8.
test.each([
  [0, 1],
  [2.5, 2],
  [20, 8],
])('%d rows are drawn as %d', (rows, drawn) => {
  const { container } = render(<QsPanelLoading rows={rows} />);
  // The first `aria-hidden` element is the wrapper around the rows, so its direct children are the
  // rows themselves.
  expect(container.querySelector('[aria-hidden]')?.childElementCount).toBe(drawn);
});

test('a failed panel tries again once at a time, and hands over what happened', async () => {
  const onRetry = vi.fn();
  const error = new Error('No rows');
  const copyText = vi.fn(async () => true);
  const describeError = () => ({ line: 'DB_ERROR — No rows', requestId: 'req-7' });
  // Both renders go through this, so `rerender` updates the same panel and just `retrying`
  // changes.
  const panel = (retrying: boolean) => (
    <KitHostContext value={{ copyText, describeError }}>
      <QsPanelError title="Your sounds didn’t load" error={error} onRetry={onRetry} retrying={retrying} />
    </KitHostContext>
  );
  const { rerender } = render(panel(false));
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  rerender(panel(true));
  // By now `retrying` has disabled the button, so this press must not reach `onRetry`.
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(onRetry).toHaveBeenCalledOnce();
  await userEvent.click(screen.getByRole('button', { name: 'Copy details' }));
  expect(copyText).toHaveBeenCalledWith('Error: DB_ERROR — No rows\nRequest: req-7');
});
