/*
 * Sends the new ticket's draft: creates the ticket, uploads the images in turn, then clears the
 * draft and opens the result. Progress goes to a shared state, so any form can show it and a
 * second send is refused while one runs. After each wait the sign-in is compared, so that one
 * account's result doesn't reach another.
 */
import { useEffect, useEffectEvent } from 'react';
import { currentSignIn } from '#launcher/data/sign-in.ts';
import { addToTicketList, uploadPickedTicketImage, useCreateTicket } from '#launcher/data/ticket-thread.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { codeOf, createErrorText } from './failures.ts';
import { isUnderWay, newTicketSend } from './new-ticket-draft.ts';

/** Set while a form shows, which need not be the one that sent. */
let openCreated: ((ticketId: string) => void) | null = null;

/** Creates the draft's ticket, then attaches its screenshots one by one. It goes on when the form is closed. */
export function useSendTicket(onCreated: (ticketId: string) => void): () => Promise<void> {
  const { mutateAsync: create } = useCreateTicket();
  const created = useEffectEvent(onCreated);
  useEffect(() => {
    openCreated = (ticketId) => created(ticketId);
    return () => {
      openCreated = null;
    };
  }, []);

  return async () => {
    if (isUnderWay(newTicketSend.get())) return;
    const draft = drafts.newTicket();
    const signIn = currentSignIn();
    const isSameAccount = () => signIn === currentSignIn();
    newTicketSend.set({ step: 'creating' });

    const ticket = await create({ subject: draft.title.trim(), body: draft.body.trim() }).catch((error) => {
      // Returning nothing here also ends the send below.
      if (!isSameAccount()) return;
      newTicketSend.set({ step: 'failed', error });
      if (!openCreated && codeOf(error) !== 'UNAUTHORIZED')
        notify.error(t("Couldn't send."), { description: createErrorText(error, t) });
    });
    if (!ticket) return;

    let failed = 0;
    for (const [index, { token }] of draft.images.entries()) {
      if (!isSameAccount()) break;
      newTicketSend.set({ step: 'uploading', count: index + 1, total: draft.images.length });
      // A failed image is counted and the rest still go up.
      if (!(await uploadPickedTicketImage(ticket.id, token))) failed += 1;
    }
    // Compared by identity, so a draft replaced in the meantime is kept.
    if (drafts.newTicket() === draft) drafts.clearNewTicket();
    if (!isSameAccount()) return;
    newTicketSend.set({ step: 'idle' });
    // Noted before the ticket opens, so its reply pane finds the count.
    drafts.noteFailedUploads(ticket.id, failed);
    addToTicketList(ticket);
    openCreated?.(ticket.id);
  };
}
