/*
 * Runs support tickets from both sides, with the customer using the API and the desk using the
 * service's control object. The virtual clock matters in both tests: unread counts compare times,
 * and picture addresses expire.
 */
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { FRESH_LOGIN } from '../index.ts';
import { startForTest } from '../testing/start.ts';

test('a reply of the support desk is unread until the ticket is opened', async () => {
  const clock = virtualClock();
  const { service, call } = await startForTest({ clock }, FRESH_LOGIN);
  const { ticket } = (await call('POST /tickets', { subject: 'Frogs', body: 'They are everywhere.' })).data;
  expect(ticket).toMatchObject({
    status: 'open',
    unreadCount: 0,
    messages: [{ body: 'They are everywhere.' }],
  });
  // Without this step the reply would carry the same time as the ticket, and only messages later
  // than the last reading count as unread.
  await clock.advance(1000);
  service.control.ticket(ticket.id).reply('How many?');
  expect((await call('GET /tickets/unread')).data).toEqual({ total: 1, unread: { [ticket.id]: 1 } });
  await call(`POST /tickets/${ticket.id}/read`);
  expect((await call('GET /tickets/unread')).data.total).toBe(0);
  service.control.ticket(ticket.id).close();
  expect(await call(`POST /tickets/${ticket.id}/messages`, { body: '412' })).toMatchObject({
    error: { code: 'TICKET_CLOSED' },
  });
});

test('the address of a picture stops working after an hour, and a new one works again', async () => {
  const clock = virtualClock();
  const { call } = await startForTest({ clock }, FRESH_LOGIN);
  const { ticket } = (await call('POST /tickets', { subject: 'Frogs', body: 'Look.' })).data;
  const form = new FormData();
  // The four opening bytes of the PNG signature are enough to be accepted as a picture.
  form.append('file', new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47])], 'frogs.png'));
  const { attachment } = (await call(`POST /tickets/${ticket.id}/attachments`, form)).data;
  expect((await fetch(attachment.fileUrl)).headers.get('content-type')).toBe('image/png');
  // Exactly one hour: the address must fail at the limit itself, not just after it.
  await clock.advance(3_600_000);
  expect((await fetch(attachment.fileUrl)).status).toBe(403);
  // Only the address expired. Asking for the same attachment signs a new one for the same file.
  const fresh = (await call(`GET /tickets/${ticket.id}/attachments/${attachment.id}`)).data.attachment;
  expect((await fetch(fresh.fileUrl)).status).toBe(200);
});
