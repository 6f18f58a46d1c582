/*
 * Runs the customer's side of the support desk: tickets, their messages and pictures, and unread
 * counts. Everything said in a ticket, pictures included, is added by one exported function, which
 * also moves the ticket's status and saves. Unread counts aren't stored but worked out from the
 * time of the last reading. Tickets and attachments pass through view functions that leave out
 * internal fields and put in addresses the client can open.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { MINUTE_MS } from '#shared/clock.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import type { StoredAttachment, StoredMessage, StoredTicket } from '../records.ts';
import type { Service } from '../service.ts';
import type { UploadKind } from '../uploads.ts';
import { MEBIBYTE, PICTURE } from '../uploads.ts';
import { formSchema, signedIn } from './route.ts';

const TICKETS = { limit: 10, windowMs: 60 * MINUTE_MS };
const PICTURES = { limit: 20, windowMs: 10 * MINUTE_MS };
const PICTURES_PER_TICKET = 5;
/**
 * The same rules as for other pictures, with a limit of five mebibytes.
 */
const TICKET_PICTURE: UploadKind = { ...PICTURE, limit: 5 * MEBIBYTE };

const CATEGORIES = [
  ['live', 'Going live'],
  ['game', 'A game or its mod'],
  ['events', 'Gift events'],
  ['overlays', 'Overlays and alerts'],
  ['sound', 'Sounds and voice'],
  ['account', 'My account'],
  ['other', 'Something else'],
].map(([value, label]) => ({ value, label }));

/**
 * Trimmed before it is measured, so a message of spaces alone is refused.
 */
const body = z.string().trim().min(1, 'Write something first.').max(5000, 'Use at most 5000 characters.');

/**
 * Looks only among the account's own tickets: the id of someone else's ticket gets the same answer
 * as one that doesn't exist.
 */
const ticketOf = (account: StoredAccount, id: string | undefined) =>
  account.tickets.find((ticket) => ticket.id === id) ?? notFound('This ticket');

/**
 * Both times come from toISOString, whose text sorts in order of time, so plain string comparison
 * works. A message from the very moment of reading counts as read.
 */
const unreadIn = ({ messages, readAt }: StoredTicket) =>
  messages.filter(({ authorKind, createdAt }) => authorKind === 'agent' && createdAt > readAt).length;

function attachmentView(service: Service, { path: _, ...attachment }: StoredAttachment) {
  // The signature is made anew for each view, which gives a client whose address has expired a
  // working one. The file name is encoded because it may hold spaces or slashes.
  const place = `${service.signatures.sign(attachment.id)}/${attachment.id}`;
  const fileUrl = service.toUrl(`/attachments/${place}/${encodeURIComponent(attachment.fileName)}`);
  return { ...attachment, fileUrl };
}

function ticketView(service: Service, ticket: StoredTicket, { withMessages }: { withMessages: boolean }) {
  // The reading time stays inside; the client sees the unread count worked out from it.
  const { messages, readAt: _, ...record } = ticket;
  const shown = messages.map((message) => ({
    ...message,
    authorAvatar: service.toUrl(message.authorAvatar),
    attachments: message.attachments.map((attachment) => attachmentView(service, attachment)),
  }));
  // Without messages the spread gets false and adds nothing, so the list of tickets stays short.
  return { ...record, unreadCount: unreadIn(ticket), ...(withMessages && { messages: shown }) };
}

/** Adds a message; an answer to the desk's question gives the ticket back to the desk. */
export function addMessage(
  service: Service,
  ticket: StoredTicket,
  message: Pick<StoredMessage, 'authorKind' | 'body'> & Partial<StoredMessage>,
): StoredMessage {
  // One time for both message and ticket, so updatedAt equals the time of the newest message.
  const createdAt = new Date(service.clock.now()).toISOString();
  // The order matters: a caller's attachments replace the empty default, while its id or time, if
  // given, would be overwritten.
  const added = { attachments: [], ...message, id: randomUUID(), createdAt };
  ticket.messages.push(added);
  ticket.updatedAt = createdAt;
  // An agent's message sets 'waiting' whatever the status was. A customer's message changes only a
  // waiting ticket, so the first message of a new one leaves it 'open'. Other kinds of author
  // change nothing.
  if (message.authorKind === 'agent') ticket.status = 'waiting';
  else if (message.authorKind === 'customer' && ticket.status === 'waiting') ticket.status = 'in_progress';
  service.store.changed();
  return added;
}

function mustBeOpen({ status }: StoredTicket): void {
  if (status === 'closed') refuse('TICKET_CLOSED', 'This ticket is closed. Open a new one, please.');
}

export const supportRoutes = [
  signedIn('GET /tickets', null, ({ service, account }) => ({
    tickets: account.tickets.map((ticket) => ticketView(service, ticket, { withMessages: false })),
  })),
  signedIn('GET /tickets/:id', null, ({ service, account, params }) => ({
    ticket: ticketView(service, ticketOf(account, params.id), { withMessages: true }),
  })),
  signedIn(
    'POST /tickets',
    z.object({
      subject: z.string().trim().min(1, 'Add a subject.').max(200, 'Use a shorter subject.'),
      body,
    }),
    ({ service, account, body: input }) => {
      service.limiter(`tickets:${account.user.id}`, TICKETS).use();
      const createdAt = new Date(service.clock.now()).toISOString();
      // The ticket counts as read from its creation, so the unread count starts at 0.
      const ticket: StoredTicket = {
        id: randomUUID(),
        userId: account.user.id,
        subject: input.subject,
        status: 'open',
        createdAt,
        updatedAt: createdAt,
        readAt: createdAt,
        messages: [],
      };
      // The ticket must be in the account before the message is added, because addMessage is what
      // saves. This handler doesn't save by itself.
      account.tickets.push(ticket);
      addMessage(service, ticket, { authorKind: 'customer', authorId: account.user.id, body: input.body });
      return { ticket: ticketView(service, ticket, { withMessages: true }) };
    },
  ),
  signedIn('POST /tickets/:id/messages', z.object({ body }), ({ service, account, params, body: input }) => {
    const ticket = ticketOf(account, params.id);
    mustBeOpen(ticket);
    addMessage(service, ticket, { authorKind: 'customer', authorId: account.user.id, body: input.body });
  }),

  signedIn('POST /tickets/:id/attachments', formSchema, async ({ service, account, params, body: form }) => {
    const ticket = ticketOf(account, params.id);
    mustBeOpen(ticket);
    // Counts the pictures of the whole ticket, not of one message. With 4 kept a fifth is taken;
    // with 5 the request is refused before it uses the limiter or stores a file.
    const kept = ticket.messages.flatMap((message) => message.attachments).length;
    if (kept >= PICTURES_PER_TICKET) refuse('LIMIT_REACHED', 'A ticket can hold 5 images.');
    service.limiter(`ticket-pictures:${account.user.id}`, PICTURES).use();
    const { id, path, name, type, size } = await service.uploads.take(form, TICKET_PICTURE);
    const attachment = { id, path, fileName: name, contentType: type, fileSize: size };
    // The picture becomes a message of its own, so it also gives a waiting ticket back to the
    // desk.
    addMessage(service, ticket, {
      authorKind: 'customer',
      authorId: account.user.id,
      body: 'Shared an image',
      attachments: [attachment],
    });
    return { attachment: attachmentView(service, attachment) };
  }),
  signedIn('GET /tickets/:id/attachments/:attachmentId', null, ({ service, account, params }) => {
    const attachments = ticketOf(account, params.id).messages.flatMap((message) => message.attachments);
    const attachment = attachments.find(({ id }) => id === params.attachmentId) ?? notFound('This image');
    return { attachment: attachmentView(service, attachment) };
  }),

  signedIn('GET /tickets/unread', null, ({ account }) => {
    // Tickets without unread messages are left out: counts of 2, 0 and 1 give a total of 3 and two
    // entries.
    const unread = account.tickets
      .map((ticket) => [ticket.id, unreadIn(ticket)] as const)
      .filter(([, n]) => n > 0);
    return { total: unread.reduce((sum, [, count]) => sum + count, 0), unread: Object.fromEntries(unread) };
  }),
  signedIn('POST /tickets/:id/read', null, ({ service, account, params }) => {
    // Moving this time forward is all that marks messages as read; the messages themselves aren't
    // touched.
    ticketOf(account, params.id).readAt = new Date(service.clock.now()).toISOString();
    service.store.changed();
  }),

  signedIn('GET /bug-report-categories', null, () => ({ categories: CATEGORIES })),
  signedIn(
    'POST /bug-reports',
    z
      .object({
        description: z.string().trim(),
        category: z.string(),
        source: z.string(),
      })
      .loose()
      .refine(({ description, diagnostics }) => description || diagnostics, 'Describe the problem.'),
    () => {},
  ),
];
