import type { Translate } from '#launcher/kit/text.ts';
import type { SupportTicket, SupportTicketMessage, TicketUnreadCounts } from '#shared/support/tickets.ts';
import { capitalise } from '#shared/text.ts';
import { textKey } from '#shared/text-key.ts';

export const SUBJECT_MAX = 200;
export const BODY_MAX = 5000;
export const IMAGES_PER_TICKET = 5;
/** What the service writes into a message that holds nothing but a picture. */
const AUTO_IMAGE_BODY = 'Shared an image';

export type Tone = 'open' | 'prog' | 'wait' | 'closed' | 'other';

/** In the order in which a ticket moves. The key "Open" is the verb on buttons, so this one is its small twin. */
export const STATUSES = [
  { status: 'open', tone: 'open', label: textKey('open') },
  { status: 'in_progress', tone: 'prog', label: textKey('In progress') },
  { status: 'waiting', tone: 'wait', label: textKey('Waiting on you') },
  { status: 'closed', tone: 'closed', label: textKey('Closed') },
] as const;

export function statusInfo(status: string, t: Translate): { tone: Tone; label: string } {
  const known = STATUSES.find((row) => row.status === status);
  return known ? { tone: known.tone, label: capitalise(t(known.label)) } : { tone: 'other', label: status };
}

export const isClosed = ({ status }: SupportTicket): boolean => status === 'closed';

/** Epoch milliseconds; 0 for what is no time. */
export const time = (iso: string): number => Date.parse(iso) || 0;

export const sortTickets = (tickets: readonly SupportTicket[]): SupportTicket[] =>
  tickets.toSorted(
    (a, b) =>
      time(b.updatedAt) - time(a.updatedAt) ||
      time(b.createdAt) - time(a.createdAt) ||
      a.id.localeCompare(b.id),
  );

export const sortMessages = (messages: readonly SupportTicketMessage[] = []): SupportTicketMessage[] =>
  messages.toSorted((a, b) => time(a.createdAt) - time(b.createdAt) || a.id.localeCompare(b.id));

export type PolledUnread = TicketUnreadCounts['unread'] | undefined;

/** The polled count wins; the ticket's own stands in until it has come. */
export const unreadFor = (ticket: SupportTicket, polled: PolledUnread): number =>
  Math.max(0, polled?.[ticket.id] ?? ticket.unreadCount ?? 0);

export const defaultTicketId = (sorted: readonly SupportTicket[], polled: PolledUnread): string | undefined =>
  (
    sorted.find((ticket) => unreadFor(ticket, polled) > 0) ??
    sorted.find((ticket) => !isClosed(ticket)) ??
    sorted[0]
  )?.id;

export const imageCount = ({ messages = [] }: SupportTicket): number =>
  messages.reduce((sum, { attachments = [] }) => sum + attachments.length, 0);

export const isOwnMessage = ({ authorKind, authorId }: SupportTicketMessage, ownerId: string): boolean =>
  authorKind ? authorKind === 'customer' : authorId === ownerId;

export const agentName = ({ authorKind, authorName }: SupportTicketMessage): string | undefined =>
  (authorKind === 'agent' && authorName?.trim()) || undefined;

export const hidesBody = ({ body, attachments = [] }: SupportTicketMessage): boolean =>
  attachments.length > 0 && body.trim() === AUTO_IMAGE_BODY;

/** The service counts only the desk's replies as unread, not its notes. */
export function firstNewMessageId(
  sorted: readonly SupportTicketMessage[],
  ownerId: string,
  unread: number,
): string | undefined {
  if (unread <= 0) return;
  const replies = sorted.filter(
    (message) => message.authorKind !== 'system' && !isOwnMessage(message, ownerId),
  );
  return replies.slice(-unread)[0]?.id;
}
