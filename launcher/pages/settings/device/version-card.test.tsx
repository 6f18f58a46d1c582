// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { drafts } from '#launcher/features/support/drafts.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { AutoUpdateState } from '#shared/app/auto-update.ts';
import { ok } from '#shared/result.ts';
import { VersionCard } from './version-card.tsx';

// Clicks the same button twice, first with a draft and then without, to show that the draft alone
// makes the difference.
test('a restart into the new version asks before it drops an unsent text', async () => {
  const installUpdate = vi.fn(async () => ok({ success: true as const }));
  drafts.setReply('ticket', 'Half a page');
  renderPage(<VersionCard onWhatsNew={() => {}} />, {
    api: {
      // Both answers matter: VersionCard offers the restart only outside dev mode and in the
      // `downloaded` phase.
      getAppVersion: async () => ({ version: '1.0.0', dev: false }),
      getAutoUpdateStatus: async () =>
        partial<AutoUpdateState>({ phase: 'downloaded', downloadedVersion: '1.1.0' }),
      installUpdate,
    },
  });
  const restart = await screen.findByText('Restart to update');
  fireEvent.click(restart);
  // getByText throws when nothing matches, so this line checks that the question quotes the draft.
  screen.getByText(/Half a page/);
  fireEvent.click(screen.getByText('Keep writing'));
  expect(installUpdate).not.toHaveBeenCalled();

  drafts.setReply('ticket', '');
  // The async `act` lets work started by the click settle before the call is counted.
  await act(async () => fireEvent.click(restart));
  expect(installUpdate).toHaveBeenCalledOnce();
});
