// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { t } from '#launcher/kit/text.ts';
import { createErrorText, pickNote } from './failures.ts';
import { newTicketSend, prefillNewTicket } from './new-ticket-draft.ts';

// The expected texts are fragments of the full message. 90 seconds is 1.5 minutes and is rounded
// up to 2, while "Slow down." holds no number and gives the vaguer advice.
test.each([
  ['RATE_LIMITED', 'Try again in 90 seconds.', 'Try again in 2 minutes.'],
  ['RATE_LIMITED', 'Slow down.', 'Try again a little later.'],
  ['VALIDATION_ERROR', 'subject: too long', 'The title can be up to 200'],
  ['NETWORK_ERROR', 'fetch failed', 'Check your connection'],
  ['FORBIDDEN', 'Tickets are paused.', 'Tickets are paused.'],
])('%s (%s) is explained', (code, message, text) => {
  expect(createErrorText(new IpcError(code, message), t)).toContain(text);
});

test('every reason for leaving a picture out is told', () => {
  // Two files are too large, so the note counts them and names neither.
  const rejected = (['unreadable', 'too-large', 'bad-type', 'too-large'] as const).map((reason) => ({
    fileName: 'a',
    reason,
  }));
  expect(pickNote({ images: [], rejected, overLimit: 2 }, t)).toBe(
    "2 images are over 5 MB. Images can be PNG, JPG, GIF or WebP. 1 couldn't be read. Up to 5 images per ticket: 2 left out.",
  );
});

test('a reply counts as taken only when all of it is in the draft', () => {
  // 4990 characters, a blank line of 2 and a reply of 21 make 5013. The draft is cut to 5000 and
  // the result is false.
  drafts.setNewTicket({ title: '', body: 'x'.repeat(4990), images: [] });
  expect(prefillNewTicket('Gulls', 'too long for the rest')).toBe(false);
  expect(drafts.newTicket().body).toHaveLength(5000);

  drafts.clearNewTicket();
  // The draft is empty again and the text would fit, so the refusal can only come from the send
  // that is under way.
  newTicketSend.set({ step: 'creating' });
  expect(prefillNewTicket('Gulls', 'while another is sent')).toBe(false);
});
