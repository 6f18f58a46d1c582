/*
 * Holds what the reply box of one ticket needs: its text, its note, what is allowed right now and
 * the actions. The text sits in the shared drafts and is written there on each change, while sends
 * and uploads run as mutations whose failures meet in one function. That function either sets the
 * note or, when the pane is gone, raises a notification. A closed ticket overrides any other note
 * and blocks both sending and attaching.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import {
  refreshTicket,
  useAddTicketMessage,
  useIsWritingTicket,
  usePickAndUploadTicketAttachment,
} from '#launcher/data/ticket-thread.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { SupportTicket } from '#shared/support/tickets.ts';
import { IMAGES_PER_TICKET, imageCount, isClosed } from '../model/tickets.ts';
import { codeOf, refusalOf } from './failures.ts';
import { prefillNewTicket } from './new-ticket-draft.ts';

export interface ComposerNote {
  kind:
    | 'send-failed'
    | 'too-large'
    | 'bad-type'
    | 'images-used'
    | 'closed'
    | 'upload-failed'
    | 'rate-limited';
  detail?: string;
}

/**
 * Refusals with a note of their own. Any other code, or none, becomes 'upload-failed' where this
 * is looked up.
 */
const UPLOAD_REFUSALS = new Map<string | undefined, ComposerNote['kind']>([
  ['FILE_TOO_LARGE', 'too-large'],
  ['INVALID_TYPE', 'bad-type'],
  ['LIMIT_REACHED', 'images-used'],
  ['RATE_LIMITED', 'rate-limited'],
]);

/** What was typed during the send stays. */
function dropSentText(ticketId: string, sent: string): void {
  // The sent text was trimmed, so the draft's leading space is skipped before comparing. If
  // "Hello" was sent and the draft now reads "Hello and thanks", "and thanks" stays. If the sent
  // part itself was edited, nothing is dropped.
  const text = drafts.reply(ticketId).trimStart();
  if (text.startsWith(sent)) drafts.setReply(ticketId, text.slice(sent.length).trimStart());
}

/** The reply to one ticket, and its screenshots. The text and a running send outlive the pane; the note doesn't. */
export function useReply(ticket: SupportTicket, onCompose: () => void) {
  const { id } = ticket;
  const t = useT();
  const isMounted = useIsMounted();
  const text = useSyncExternalStore(drafts.subscribe, () => drafts.reply(id));
  const add = useAddTicketMessage(id, (sent) => dropSentText(id, sent));
  const upload = usePickAndUploadTicketAttachment(id);
  const isSending = useIsWritingTicket(id, 'reply');
  const isUploading = useIsWritingTicket(id, 'image');
  const [note, setNote] = useState<ComposerNote | null>(null);

  // Also later: the ticket can be opened while its screenshots are still going up.
  useEffect(() => {
    function tellFailedUploads() {
      const count = drafts.takeFailedUploads(id);
      // This runs on each change of the drafts, typing included, so a count of 0 must not touch
      // the note.
      if (count === 0) return;
      setNote({
        kind: 'upload-failed',
        detail: t("{count} of your screenshots didn't attach. Add them again here.", { count }),
      });
    }
    tellFailedUploads();
    return drafts.subscribe(tellFailedUploads);
  }, [id, t]);

  function fail(error: unknown, kind: ComposerNote['kind'], what: string) {
    const code = codeOf(error);
    if (code === 'CANCELLED' || code === 'UNAUTHORIZED') return;
    // Either code means that the ticket held here is out of date, so it is fetched again.
    if (code === 'TICKET_CLOSED' || code === 'LIMIT_REACHED') refreshTicket(id);
    if (isMounted()) setNote({ kind: code === 'TICKET_CLOSED' ? 'closed' : kind, detail: refusalOf(error) });
    else notifyFailure(error, what);
  }

  // The note locks the box as soon as a send is refused, before the refreshed ticket arrives.
  const isLocked = isClosed(ticket) || note?.kind === 'closed';
  const imagesLeft = Math.max(0, IMAGES_PER_TICKET - imageCount(ticket));
  const canSend = !isLocked && !isSending && !isUploading && text.trim() !== '';
  // An image may be added while a reply is being sent, but a reply waits for a running upload.
  const canAttach = !isLocked && !isUploading && imagesLeft > 0;
  const shownNote: ComposerNote | null = isLocked
    ? { kind: 'closed' }
    : (note ?? (imagesLeft === 0 ? { kind: 'images-used' } : null));

  return {
    text,
    note: shownNote,
    imagesLeft,
    isLocked,
    isSending,
    isUploading,
    canSend,
    canAttach,
    onChange: (typed: string) => drafts.setReply(id, typed),
    onSend() {
      if (!canSend) return;
      setNote(null);
      add.mutateAsync(text.trim()).catch((error) => fail(error, 'send-failed', t("Couldn't send.")));
    },
    onAttach() {
      if (!canAttach) return;
      setNote(null);
      upload
        .mutateAsync()
        .catch((error) =>
          fail(error, UPLOAD_REFUSALS.get(codeOf(error)) ?? 'upload-failed', t("Couldn't add the image.")),
        );
    },
    onSendAsNew() {
      // The reply is emptied only if the new ticket took its text; otherwise it stays here. The
      // form opens either way.
      if (prefillNewTicket(ticket.subject, text)) drafts.setReply(id, '');
      onCompose();
    },
  };
}
