import { useSyncExternalStore } from 'react';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import type { NewTicketDraft } from '#launcher/features/support/drafts.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { observable } from '#launcher/kit/observable.ts';
import { BODY_MAX } from '../model/tickets.ts';

export type NewTicketSend =
  | { step: 'idle' | 'creating' }
  | { step: 'uploading'; count: number; total: number }
  | { step: 'failed'; error: unknown };

/** Kept beside the draft, so that a form that is opened again doesn't send it twice. */
export const newTicketSend = observable<NewTicketSend>({ step: 'idle' });
/** Screenshots are being chosen and read. The draft is sent with them, also from a form that is opened again. */
export const isPickingScreenshots = observable(false);
accountForgotten.on(() => {
  newTicketSend.set({ step: 'idle' });
  isPickingScreenshots.set(false);
});

export const isUnderWay = ({ step }: NewTicketSend): boolean => step === 'creating' || step === 'uploading';

export const useNewTicketDraft = (): NewTicketDraft =>
  useSyncExternalStore(drafts.subscribe, drafts.newTicket);

export const hasText = ({ title, body }: NewTicketDraft): boolean => Boolean(title.trim() || body.trim());

/** Changes the draft, unless it is being sent. Returns whether it did. */
export function editNewTicket(change: Partial<NewTicketDraft>): boolean {
  if (isUnderWay(newTicketSend.get())) return false;
  drafts.setNewTicket({ ...drafts.newTicket(), ...change });
  return true;
}

/** Starts the draft from a closed ticket, after whatever it holds already. Returns whether all of `text` was taken. */
export function prefillNewTicket(subject: string, text = ''): boolean {
  const draft = drafts.newTicket();
  if (!text && hasText(draft)) return true;
  const body = draft.body.trim() ? `${draft.body.trimEnd()}\n\n${text}` : text;
  const title = draft.title.trim() ? draft.title : subject;
  return editNewTicket({ title, body: body.slice(0, BODY_MAX) }) && body.length <= BODY_MAX;
}
