/*
 * Declares the requests for support tickets: listing, reading, creating, adding messages, unread
 * counts and pictures. Pictures have two routes, one request that picks and uploads together, or
 * separate requests for picking, uploading one picture and discarding. Both uploads answer with
 * the same attachment type.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type {
  SupportTicket,
  SupportTicketAttachment,
  TicketImagePick,
  TicketUnreadCounts,
} from '../support/tickets.ts';
import { answers, request, unchecked } from './row.ts';

/**
 * Only the type is checked, so an empty string passes here.
 */
const id = z.string();
const ticket = answers<IpcResult<SupportTicket>>();
/**
 * Shared by both upload rows, so the caller can treat their answers alike.
 */
const attachment = answers<IpcResult<SupportTicketAttachment>>();
const done = answers<IpcResult<{ success: true }>>();

/**
 * getTicketAttachmentUrl and uploadPickedTicketImage each take two plain strings, which the
 * compiler can't tell apart, so their order has to match on both sides.
 */
export const ticketRows = {
  GET_TICKETS: request('tickets:get-all', 'getTickets', [], answers<IpcResult<SupportTicket[]>>()),
  GET_TICKET: request('tickets:get', 'getTicket', [id], ticket),
  CREATE_TICKET: request(
    'tickets:create',
    'createTicket',
    [z.object({ subject: z.string(), body: z.string() })],
    ticket,
  ),
  /** Null: the message is stored, but the ticket couldn't be read again. */
  ADD_TICKET_MESSAGE: request(
    'tickets:add-message',
    'addTicketMessage',
    [z.object({ ticketId: id, body: z.string() })],
    answers<IpcResult<SupportTicket | null>>(),
  ),
  GET_TICKET_UNREAD: request(
    'tickets:unread',
    'getTicketUnread',
    [],
    answers<IpcResult<TicketUnreadCounts>>(),
  ),
  MARK_TICKET_READ: request('tickets:mark-read', 'markTicketRead', [id], done),
  PICK_AND_UPLOAD_TICKET_ATTACHMENT: request(
    'tickets:pick-and-upload-attachment',
    'pickAndUploadTicketAttachment',
    [id],
    attachment,
  ),
  GET_TICKET_ATTACHMENT_URL: request(
    'tickets:get-attachment-url',
    'getTicketAttachmentUrl',
    [id, id],
    answers<IpcResult<{ fileUrl: string }>>(),
  ),
  /** How many more pictures the ticket can take. */
  PICK_TICKET_IMAGES: request(
    'tickets:pick-images',
    'pickTicketImages',
    [unchecked<number>()],
    answers<IpcResult<TicketImagePick>>(),
  ),
  UPLOAD_PICKED_TICKET_IMAGE: request(
    'tickets:upload-picked-image',
    'uploadPickedTicketImage',
    [id, z.string()],
    attachment,
  ),
  DISCARD_PICKED_TICKET_IMAGES: request(
    'tickets:discard-picked-images',
    'discardPickedTicketImages',
    [unchecked<string[]>()],
    done,
  ),
};
