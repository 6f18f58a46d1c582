/*
 * Pins down the support model's rules on plain data, with nothing rendered: how tickets sort,
 * which one opens first, where the new-reply marker lands, how times around midnight are worded
 * and where file sizes change unit. The fixtures are partial and carry the fields that a case
 * turns on.
 */
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { SupportTicket, SupportTicketMessage } from '#shared/support/tickets.ts';
import { defaultTicketId, firstNewMessageId, sortTickets } from './tickets.ts';
import { dateWords, formatFileSize } from './words.ts';

const ticket = (fields: Partial<SupportTicket>) => partial<SupportTicket>({ status: 'open', ...fields });

// "soon" can't be parsed and counts as 0, so "broken" comes last although it was created after the
// rest.
test('the latest change leads; ties go by creation, then by id; what has no time sinks', () => {
  const tickets = [
    ['broken', 'soon', '2026-03-09'],
    ['b', '2026-03-05', '2026-03-01'],
    ['a', '2026-03-05', '2026-03-01'],
    ['younger', '2026-03-05', '2026-03-02'],
    ['latest', '2026-03-06', '2026-01-01'],
  ].map(([id, updatedAt, createdAt]) => ticket({ id, updatedAt, createdAt }));
  expect(sortTickets(tickets).map(({ id }) => id)).toEqual(['latest', 'younger', 'a', 'b', 'broken']);
});

// Row two lacks a polled count for "unread", whose own 3 then still counts, but "closed" comes
// earlier in the list. In row three the polled 0 beats that 3.
test.each([
  [undefined, 'unread'],
  [{ closed: 1 }, 'closed'],
  [{ unread: 0 }, 'open'],
])('with the polled counts %j the page opens on "%s"', (polled, id) => {
  const tickets = [
    ticket({ id: 'closed', status: 'closed' }),
    ticket({ id: 'open' }),
    ticket({ id: 'unread', unreadCount: 3 }),
  ];
  expect(defaultTicketId(tickets, polled)).toBe(id);
});

// Only "first" and "second" are replies: an agent kind outweighs the owner's id on "first". Asking
// for 5 takes both and starts at the earlier.
test.each([
  [0, undefined],
  [1, 'second'],
  [2, 'first'],
  [5, 'first'],
])('the marker of %i unread replies passes over notes and own messages', (unread, id) => {
  const messages: Partial<SupportTicketMessage>[] = [
    { id: 'question', authorKind: 'customer' },
    { id: 'first', authorKind: 'agent', authorId: 'mira' },
    { id: 'second' },
    { id: 'note', authorKind: 'system' },
    { id: 'own', authorId: 'mira' },
  ];
  expect(
    firstNewMessageId(
      messages.map((message) => partial<SupportTicketMessage>(message)),
      'mira',
      unread,
    ),
  ).toBe(id);
});

// With now at ten past midnight, 23:55 is fifteen minutes ago and still "Yesterday".
test.each([
  ['2026-01-03T09:00', /^9:00\sAM$/, 'Today'],
  ['2026-01-02T00:05', /^12:05\sAM$/, 'Today'],
  ['2026-01-01T23:55', /^Yesterday$/, 'Yesterday'],
  ['2025-12-31T23:55', /^Dec 31, 2025$/, 'Wednesday, Dec 31, 2025'],
])('%s is told by calendar days', (iso, row, day) => {
  const { rowTime, dayLabel } = dateWords('en', t, new Date('2026-01-02T00:10'));
  expect([rowTime(iso), dayLabel(iso)]).toEqual([expect.stringMatching(row), day]);
});

test('a size changes its unit at 1024', () => {
  expect([1023, 1024, 1_048_576].map((bytes) => formatFileSize(bytes, t))).toEqual([
    '1023 B',
    '1.0 KB',
    '1.0 MB',
  ]);
});
