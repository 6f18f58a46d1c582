/*
 * Answers the support ticket channels. Tickets, messages and read marks go to the service under
 * one path, while images go through `uploads`. The answers are checked, and usually unwrapped,
 * before they reach the interface. Adding a message takes two steps: it is posted, and then the
 * whole ticket is read again so that the interface can show it.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type { ticketRows } from '#shared/channels/tickets.ts';
import type { Clock } from '#shared/clock.ts';
import { ok } from '#shared/result.ts';
import type { SupportTicket, SupportTicketAttachment } from '#shared/support/tickets.ts';
import { getWithRetry } from '../service/get-with-retry.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';
import { confirmed, member, withMembers } from '../service/with-members.ts';

const PATH = '/api/tickets';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post'>;
  uploads: Pick<Uploads, 'ticketImages' | 'pickTicketImage'>;
  clock: Clock;
}

export function ticketChannels({ service, uploads, clock }: Operations): HandlersOf<typeof ticketRows> {
  const { ticketImages } = uploads;
  // `at('a/b', '/messages')` gives `/api/tickets/a%2Fb/messages`. `more` is added as it is, so a
  // caller has to encode any id inside it.
  const at = (ticketId: string, more = '') => `${PATH}/${encodeURIComponent(ticketId)}${more}`;
  const read = async (ticketId: string) =>
    member('ticket', await service.get<{ ticket: SupportTicket }>(at(ticketId)));

  return {
    GET_TICKETS: async () => member('tickets', await service.get<{ tickets: SupportTicket[] }>(PATH)),
    GET_TICKET: read,
    CREATE_TICKET: async (input) =>
      member('ticket', await service.post<{ ticket: SupportTicket }>(PATH, input)),

    async ADD_TICKET_MESSAGE({ ticketId, body }) {
      const sent = confirmed(await service.post(at(ticketId, '/messages'), { body }));
      // A message that wasn't confirmed ends here with its failure, and the ticket isn't read.
      if (!sent.ok) return sent;
      // Only the read is repeated. The post stays outside the retry, which therefore can't store
      // the message twice.
      const ticket = await getWithRetry(() => read(ticketId), { clock });
      // The message is stored: a failure would have the streamer send it again.
      return ok(ticket.ok ? ticket.data : null);
    },

    // Both members stay together in one object here, where `member` would take out a single one.
    GET_TICKET_UNREAD: async () => withMembers(['total', 'unread'], await service.get(`${PATH}/unread`)),
    MARK_TICKET_READ: async (ticketId) => confirmed(await service.post(at(ticketId, '/read'))),
    async GET_TICKET_ATTACHMENT_URL(ticketId, attachmentId) {
      const answer = await service.get<{ attachment: SupportTicketAttachment }>(
        at(ticketId, `/attachments/${encodeURIComponent(attachmentId)}`),
      );
      const attachment = member('attachment', answer);
      // Only the file's address is handed on; the rest of the attachment's record stays here.
      return attachment.ok ? ok({ fileUrl: attachment.data.fileUrl }) : attachment;
    },

    PICK_AND_UPLOAD_TICKET_ATTACHMENT: async (ticketId) =>
      member('attachment', await uploads.pickTicketImage(ticketId)),
    // Anything but a number counts as no room at all.
    PICK_TICKET_IMAGES: (room) => ticketImages.pick(typeof room === 'number' ? room : 0),
    // Picked images are referred to by token from here on: an upload takes one token, discarding
    // takes a list.
    UPLOAD_PICKED_TICKET_IMAGE: async (ticketId, token) =>
      member('attachment', await ticketImages.upload(ticketId, token)),
    DISCARD_PICKED_TICKET_IMAGES(tokens) {
      // Something other than a list discards nothing and still counts as a success.
      ticketImages.discard(Array.isArray(tokens) ? tokens : []);
      return ok({ success: true });
    },
  };
}
