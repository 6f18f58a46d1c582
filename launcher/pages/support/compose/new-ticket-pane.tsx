/*
 * Shows the form for a private ticket and writes each change to the shared draft store, so the
 * text outlives the component. Edits go through one helper that also resets the shared send state,
 * while sending is left to a hook that creates the ticket and then uploads the screenshots. Both
 * this form and that hook meet in the send state: it locks the fields, labels the send button and
 * picks the footer text. An open image picker holds back Discard and Send, because its result is
 * written to the draft when it comes back.
 */
import { useId, useRef } from 'react';
import { forgetTicketImages } from '#launcher/data/ticket-thread.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { bugReportBridge } from '#launcher/features/support/bug-report-bridge.ts';
import type { NewTicketDraft } from '#launcher/features/support/drafts.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { Button } from '#launcher/kit/button.tsx';
import { TextArea, TextInput } from '#launcher/kit/fields/text-input.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { useT } from '#launcher/kit/text.ts';
import { BODY_MAX, SUBJECT_MAX } from '../model/tickets.ts';
import { createErrorText } from './failures.ts';
import { FormStep } from './form-step.tsx';
import styles from './new-ticket.module.css';
import { editNewTicket, hasText, isUnderWay, newTicketSend, useNewTicketDraft } from './new-ticket-draft.ts';
import { Screenshots, useScreenshots } from './screenshots.tsx';
import { SideColumn } from './side-column.tsx';
import { useSendTicket } from './use-send-ticket.ts';

interface Props {
  onCancel: () => void;
  /**
   * Called with the new ticket's id once its screenshots have been tried, not as soon as the
   * ticket exists.
   */
  onCreated: (ticketId: string) => void;
}

/**
 * Both boxes and the prompt buttons change the draft through here. An accepted edit sets the send
 * state back to idle, which takes the failure message out of the footer as soon as the user types
 * again. A refused edit leaves that state alone, so a running send isn't reported as idle.
 */
function type(change: Partial<NewTicketDraft>): void {
  if (editNewTicket(change)) newTicketSend.set({ step: 'idle' });
}

/** The form of a new ticket. Its draft stays when it closes. */
export function NewTicketPane({ onCancel, onCreated }: Props) {
  const t = useT();
  const id = useId();
  const { liveGame } = useLiveGame();
  const draft = useNewTicketDraft();
  const state = useObservable(newTicketSend);
  // True while the ticket is being created and also while its screenshots go up; the fields are
  // read-only for both.
  const isSending = isUnderWay(state);
  const send = useSendTicket(onCreated);
  const screenshots = useScreenshots();
  const { isPicking } = screenshots;
  const bodyBox = useRef<HTMLTextAreaElement>(null);
  // The counters use these raw lengths, spaces included, while the send button tests the trimmed
  // text. A title of three spaces counts as 3 and still can't be sent.
  const { title, body } = draft;

  // The label goes on the button and the text into the message. With no live game, the first text
  // stops after the colon for the user to fill in.
  const prompts = [
    {
      key: 'game',
      label: t('Which game'),
      text: liveGame ? t('Game: {game}', { game: liveGame.name }) : t('Game: '),
    },
    { key: 'expected', label: t('Expected'), text: t('What I expected: ') },
    { key: 'since', label: t('When it started'), text: t('When it started: ') },
    { key: 'tried', label: t('What you tried'), text: t('What I tried: ') },
  ];

  // Puts a prompt on a line of its own. After "No sound" a line break is added first; an empty
  // body, or one that already ends in a line break, gets none. The cut to BODY_MAX is needed
  // because a box's maxLength limits typing, not values set by code.
  function append(text: string) {
    const separator = body === '' || body.endsWith('\n') ? '' : '\n';
    type({ body: (body + separator + text).slice(0, BODY_MAX) });
    // The box gets its new value when React renders the edited draft, so the caret is moved a
    // frame later. Done at once, it would land at the end of the old text.
    requestAnimationFrame(() => {
      const box = bodyBox.current;
      // The form may have closed before the frame came.
      if (!box) return;
      box.focus();
      box.setSelectionRange(box.value.length, box.value.length);
      box.scrollTop = box.scrollHeight;
    });
  }

  // Clearing the draft alone would leave its picked images held by the main process, so they are
  // forgotten as well. The note about the last pick lives outside the draft and has to be cleared
  // separately.
  function discard() {
    forgetTicketImages(draft.images);
    drafts.clearNewTicket();
    newTicketSend.set({ step: 'idle' });
    screenshots.clearNote();
  }

  return (
    <section className={styles.form} aria-label={t('Message the team')}>
      <header>
        <h2>{t('Message the team')}</h2>
        <p>{t('Private between you and the Kelvori team. Their replies show up right here as a chat.')}</p>
      </header>
      <div className={styles.fields}>
        <FormStep
          number={1}
          label={t('Give it a short title')}
          controlId={`${id}-title`}
          counter={`${title.length} / ${SUBJECT_MAX}`}
        >
          <TextInput
            id={`${id}-title`}
            dir="auto"
            placeholder={t('e.g. Sounds stop after an hour of LIVE')}
            maxLength={SUBJECT_MAX}
            readOnly={isSending}
            value={title}
            onChange={(typed) => type({ title: typed })}
          />
        </FormStep>
        <FormStep
          number={2}
          label={t('Tell us what happened')}
          controlId={`${id}-body`}
          counter={`${body.length} / ${BODY_MAX}`}
          className={styles.body}
        >
          <TextArea
            ref={bodyBox}
            id={`${id}-body`}
            dir="auto"
            placeholder={t('What happened, in which game, and what you expected instead')}
            maxLength={BODY_MAX}
            readOnly={isSending}
            value={body}
            onChange={(typed) => type({ body: typed })}
          />
          <p className={styles.prompts}>
            <span>{t('Include')}</span>
            {prompts.map(({ key, label, text }) => (
              <button key={key} type="button" disabled={isSending} onClick={() => append(text)}>
                <SupIcon name="plus" />
                {label}
              </button>
            ))}
          </p>
        </FormStep>
        <Screenshots {...screenshots} images={draft.images} isSending={isSending} />
      </div>
      <SideColumn draft={draft} />
      <footer>
        {state.step === 'failed' ? (
          <p role="alert">
            <b>{t("Couldn't send.")}</b> {createErrorText(state.error, t)} {t('Your text is still here.')}
          </p>
        ) : (
          <p>
            {t('Game acting up?')}{' '}
            <Button look="link" onClick={bugReportBridge.open}>
              {t('Report a game bug')}
            </Button>{' '}
            <span className={styles.instead}>{t('instead — it can include diagnostics.')}</span>
          </p>
        )}
        {hasText(draft) && (
          <Button look="ghost" disabled={isSending || isPicking} onClick={discard}>
            {t('Discard')}
          </Button>
        )}
        <Button onClick={onCancel}>{t('Cancel')}</Button>
        <Button
          look="primary"
          icon={<SupIcon name="send" />}
          busy={isSending}
          disabled={isSending || isPicking || !title.trim() || !body.trim()}
          onClick={send}
        >
          {state.step === 'uploading'
            ? t('Adding screenshots {count} of {total}…', { count: state.count, total: state.total })
            : isSending
              ? t('Sending…')
              : t('Send to the team')}
        </Button>
      </footer>
    </section>
  );
}
