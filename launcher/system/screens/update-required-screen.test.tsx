// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { renderPage, stubApi } from '#launcher/testing/render-page.tsx';
import { screenBridge } from './testing/screen-bridge.ts';
import { QuietUpdateRequiredScreen } from './update-required-screen.tsx';

// The screen is rendered against stubbed bridge calls, set up anew before each row.
beforeEach(() => stubApi(screenBridge()));
const open = vi.fn();

// One mock serves every row, so its calls are cleared first. Without the reset, the second website
// row would count two calls where it expects one.
beforeEach(() => void vi.stubGlobal('open', open.mockReset()));

const info = { version: '2.4.0' };
/**
 * One character more than the 40 that the error row expects before the ellipsis, so that row shows
 * a long message being cut.
 */
const LONG = 'x'.repeat(41);

// A live percent beats the remembered one and is rounded: 99.6 with a last value of 99 reads 100%.
// Without a live one the last value counts, and null reads 0% while downloading but is left out of
// the error line.
test.each<[AutoUpdateUiState | undefined, number | null, string, string]>([
  [undefined, 41, '41% downloaded', 'nothing'],
  [{ state: 'available', info }, null, '0% downloaded', 'nothing'],
  [{ state: 'downloading', info: { version: null, percent: 99.6 } }, 99, '100% downloaded', 'nothing'],
  [{ state: 'downloaded', info }, 100, 'Downloaded, ready to install', 'restart'],
  [{ state: 'error', message: LONG }, 41, `Download stopped at 41%${LONG.slice(1)}…`, 'website'],
  [{ state: 'error', message: 'x' }, null, 'Download stoppedx', 'website'],
  [{ state: 'error', message: 'x', isRefused: true }, null, "The update couldn't be installed.x", 'website'],
])('%o after %s percent reads "%s", and Enter opens %s', async (update, lastPercent, line, opened) => {
  const onRestart = vi.fn();
  renderPage(<QuietUpdateRequiredScreen {...{ update, lastPercent, onRestart }} takesEnter />);
  expect(document.body.textContent).toContain(line);
  await userEvent.keyboard('{Enter}');
  expect(onRestart).toHaveBeenCalledTimes(opened === 'restart' ? 1 : 0);
  expect(open).toHaveBeenCalledTimes(opened === 'website' ? 1 : 0);
  const restart = screen.queryByRole('button', { name: 'Restart and update' });
  // Three outcomes in one value: null for no restart button, false for a disabled one, true for
  // one that can be pressed.
  expect(restart ? !restart.hasAttribute('disabled') : null).toBe(
    opened === 'website' ? null : opened === 'restart',
  );
});
