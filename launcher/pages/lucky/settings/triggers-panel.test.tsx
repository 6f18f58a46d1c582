// @vitest-environment happy-dom
import { act, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { LuckyTrigger } from '#shared/lucky/live-config.ts';
import { fail, ok } from '#shared/result.ts';
import { LuckyTriggersPanel } from './triggers-panel.tsx';

const follow = partial<LuckyTrigger>({ id: 't1', trigger: 'follower', enabled: true });

// Follows one deletion across two mounts of the panel: the pending state must outlive the
// component, and a refusal must give the row back.
test('a trigger whose deletion waits can be neither changed nor deleted again, until that is refused', async () => {
  // Holds the reply open, so the checks below run while the deletion is still waiting.
  const answer = deferred<Awaited<ReturnType<Api['deleteLuckyTrigger']>>>();
  const deleteLuckyTrigger = vi.fn<Api['deleteLuckyTrigger']>(() => answer.promise);
  const api = {
    getLuckyTriggers: async () => ok([follow]),
    getGifts: async () => ok([]),
    deleteLuckyTrigger,
  };
  const panel = <LuckyTriggersPanel kind="wheel" platform="tiktok" game={undefined} />;
  const { unmount } = renderPage(panel, { api });
  const bin = await screen.findByRole('button', { name: 'Delete New follower' });
  await userEvent.click(bin);
  await userEvent.click(within(screen.getByRole('alertdialog')).getByText('Delete'));
  expect(screen.queryByRole('alertdialog')).toBeNull();
  // Focus has to return to the button that opened the confirmation, which is possible only because
  // the row is still there.
  expect(document.activeElement).toBe(bin);
  // The button is marked through `aria-disabled`, so it can still be clicked; the next click
  // checks that it opens no confirmation.
  await vi.waitFor(() => expect(bin.getAttribute('aria-disabled')).toBe('true'));
  await userEvent.click(bin);
  expect(screen.queryByRole('alertdialog')).toBeNull();

  unmount();
  renderPage(panel, { api });
  const toggle = await screen.findByRole<HTMLInputElement>('switch');
  expect(toggle.disabled).toBe(true);
  await act(async () => answer.resolve(fail('DB_ERROR', '')));
  await vi.waitFor(() => expect(toggle.disabled).toBe(false));
  // Neither the second click nor the remount may have sent another request.
  expect(deleteLuckyTrigger).toHaveBeenCalledOnce();
});
