// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { done } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { UpdateChip } from './update-chip.tsx';

/**
 * Shared by all tests here, so calls add up unless the mocks are reset. The check for a single
 * install holds because just one test presses that button.
 */
const api = {
  installUpdate: vi.fn(async () => done),
  copyText: vi.fn(async () => done),
} satisfies ApiStubs;

/**
 * The props stay fixed after rendering and onDismiss is a bare mock, so a press on Dismiss is
 * recorded but the chip remains on screen.
 */
function show(update: AutoUpdateUiState | undefined, isDismissed = false) {
  const onDismiss = vi.fn();
  const { container } = renderPage(
    <UpdateChip update={update} isDismissed={isDismissed} onDismiss={onDismiss} />,
    { api },
  );
  return { onDismiss, text: container.textContent };
}

const ready = { state: 'downloaded', info: { version: '2.0.0' } } as const;
const failed = { state: 'error', message: 'The file was damaged' } as const;

// The rows with true show which states may be put away: checking and both download states still
// read their text, while ready and failed turn empty. The value 100.6 covers rounding and clamping
// at once, and the null version must not disturb the label.
test.each([
  [undefined, false, ''],
  [{ state: 'idle' }, false, ''],
  [{ state: 'checking' }, true, 'Checking for updates…'],
  [{ state: 'available', info: { version: '2.0.0' } }, true, 'Updating 0%'],
  [{ state: 'downloading', info: { version: null, percent: 100.6 } }, true, 'Updating 100%'],
  [ready, true, ''],
  [failed, true, ''],
] as const)('%o, put away: %s, reads "%s"', (update, isDismissed, text) => {
  expect(show(update, isDismissed).text).toBe(text);
});

test('a downloaded version installs at a press, and can be put away', async () => {
  const { onDismiss } = show(ready);
  await userEvent.click(screen.getByText('Restart to update'));
  expect(api.installUpdate).toHaveBeenCalledOnce();
  // Still reachable after the install press, because the update prop has not changed.
  await userEvent.click(screen.getByLabelText('Dismiss'));
  expect(onDismiss).toHaveBeenCalledOnce();
});

test('a failure tells its reason to whoever asks, and remembers that it was copied', async () => {
  show(failed);
  const details = screen.getByText('Details');
  await userEvent.click(details);
  await userEvent.click(screen.getByText('Copy details'));
  expect(api.copyText).toHaveBeenCalledWith('The file was damaged');
  // Escape has to close the popover and hand the focus back to the button that opened it.
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByText('What went wrong')).toBeNull();
  expect(document.activeElement).toBe(details);
  // Opening a second time mounts the popover anew, so "Copied" can only come from state kept
  // outside it.
  await userEvent.click(details);
  expect(screen.getByText('Copied')).toBeTruthy();
});
