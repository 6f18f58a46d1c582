// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { drafts } from '#launcher/features/support/drafts.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { TicketImagePick } from '#shared/support/tickets.ts';
import { NewTicketPane } from './new-ticket-pane.tsx';

// Keeps a live game out of the form, so the outcome rests on the draft and the pick.
vi.mock('#launcher/features/live/live-game-provider.tsx', () => ({
  useLiveGame: () => ({ liveGame: null }),
}));

test('a ticket is not sent before its screenshots are read, also from a form that was opened again', async () => {
  // Held open by hand, so the test decides when the pictures have been read.
  const picked = deferred<IpcResult<TicketImagePick>>();
  // Title and message are filled in, so only the pending pick can disable the button.
  drafts.setNewTicket({ title: 'No sound', body: 'Since today.', images: [] });
  const open = () =>
    renderPage(<NewTicketPane onCancel={() => {}} onCreated={() => {}} />, {
      api: { pickTicketImages: () => picked.promise },
    });
  // Looks the button up anew each time, because the reopened form has a different element.
  const send = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Send to the team' });
  const form = open();
  expect(send().disabled).toBe(false);
  fireEvent.click(screen.getByRole('button', { name: /^Add image/ }));
  expect(send().disabled).toBe(true);
  // Unmounting drops the component's own state. The pending pick is kept beside the draft, outside
  // the form, so the reopened one must still wait.
  form.unmount();
  open();
  expect(send().disabled).toBe(true);

  const image = { token: 'a', fileName: 'a.png', fileSize: 1, contentType: 'image/png', thumbnail: null };
  // The pick was started by the form that is now gone, yet its image has to reach the shared draft
  // and free the button in the new form.
  await act(async () => picked.resolve(ok({ images: [image], rejected: [], overLimit: 0 })));
  expect(send().disabled).toBe(false);
  expect(drafts.newTicket().images).toEqual([image]);
});
