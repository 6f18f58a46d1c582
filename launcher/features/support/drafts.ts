import { createEmitter } from '#launcher/kit/observable.ts';
import type { PickedTicketImage } from '#shared/support/tickets.ts';

export interface NewTicketDraft {
  title: string;
  body: string;
  images: readonly PickedTicketImage[];
}

const EMPTY_NEW_TICKET: NewTicketDraft = { title: '', body: '', images: [] };

const changed = createEmitter();
const replies = new Map<string, string>();
let newTicket = EMPTY_NEW_TICKET;
let failedUploads: { ticketId: string; count: number } | null = null;
let composeWaits = false;
let owner: string | null = null;

/** What the streamer has written to the support desk and not sent. It lasts as long as the window. */
export const drafts = {
  subscribe: changed.on,

  reply: (ticketId: string): string => replies.get(ticketId) ?? '',
  setReply(ticketId: string, text: string): void {
    if (text) replies.set(ticketId, text);
    else replies.delete(ticketId);
    changed.emit();
  },

  newTicket: (): NewTicketDraft => newTicket,
  setNewTicket(draft: NewTicketDraft): void {
    newTicket = draft;
    changed.emit();
  },
  clearNewTicket: () => drafts.setNewTicket(EMPTY_NEW_TICKET),

  /** The first text that would be lost. */
  anyUnsent: (): string | undefined =>
    [...replies.values(), newTicket.body, newTicket.title].map((text) => text.trim()).find(Boolean),

  noteFailedUploads(ticketId: string, count: number): void {
    failedUploads = count > 0 ? { ticketId, count } : null;
    changed.emit();
  },
  /** Tells once how many pictures of a ticket didn't get through. */
  takeFailedUploads(ticketId: string): number {
    if (failedUploads?.ticketId !== ticketId) return 0;
    const { count } = failedUploads;
    failedUploads = null;
    return count;
  },

  /** The support page opens its form for a new ticket when it comes. */
  requestCompose(): void {
    composeWaits = true;
  },
  wantsCompose: (): boolean => composeWaits,
  takeCompose(): boolean {
    const wasWaiting = composeWaits;
    composeWaits = false;
    return wasWaiting;
  },

  /** Another streamer must not find what the last one wrote. */
  setOwner(userId: string): void {
    if (owner !== null && owner !== userId) {
      replies.clear();
      newTicket = EMPTY_NEW_TICKET;
      failedUploads = null;
      composeWaits = false;
      changed.emit();
    }
    owner = userId;
  },
};
