/*
 * Puts one ticket's conversation together: facts and status on top, the thread in the middle, and
 * a reply box or a closing footer below. The ticket read by useTicket feeds nearly all of it,
 * while useReply holds the reply and useReadMarker the count of new replies. Whether there is a
 * reply box also decides if the thread ends with its closing line, so the two don't show together.
 */
import { useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { useTicket } from '#launcher/data/ticket-thread.ts';
import { Button } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { Composer } from '../compose/composer.tsx';
import { prefillNewTicket } from '../compose/new-ticket-draft.ts';
import { useReply } from '../compose/use-reply.ts';
import { joinDiscord } from '../model/links.ts';
import { IMAGES_PER_TICKET, imageCount, isClosed, sortMessages } from '../model/tickets.ts';
import { useDateWords } from '../model/words.ts';
import { StatusBanner, StatusPill } from './status-line.tsx';
import { Thread } from './thread.tsx';
import styles from './ticket-pane.module.css';
import { useReadMarker } from './use-read-marker.ts';

interface Props {
  ticketId: string;
  /** Read once, when the pane opens. */
  unread: number;
  /** Whether the reply box has the focus when the pane opens. */
  takesFocus: boolean;
  /**
   * Called by the footer's button and also handed to useReply.
   */
  onCompose: () => void;
}

/** One conversation. Give it the ticket's id as its key. */
export function TicketPane({ ticketId, unread, takesFocus, onCompose }: Props) {
  const t = useT();
  const { openedOn, dayMonth } = useDateWords();
  const ticket = useTicket(ticketId);
  // unread is just the starting value; a later polled count above 0 replaces it.
  const newCount = useReadMarker(ticketId, unread);
  const reply = useReply(ticket, onCompose);
  // Sorting makes a new array, and without the memo each key typed in the reply would hand Thread
  // another one and defeat its own memo.
  const messages = useMemo(() => sortMessages(ticket.messages), [ticket.messages]);
  const images = imageCount(ticket);
  // What was being typed when the desk closed the ticket stays in sight.
  const hasComposer = !isClosed(ticket) || reply.text.trim() !== '';

  // The text box belongs to the composer, so it is looked up from the section around it. A closed
  // ticket with no draft has none.
  const pane = useRef<HTMLElement>(null);
  // As an effect event it can read takesFocus without being a dependency. The effect thus runs on
  // mounting alone, and a later change of the prop doesn't pull the focus into the box.
  const opened = useEffectEvent(() => takesFocus && focusOn(pane.current?.querySelector('textarea')));
  useEffect(() => void opened(), []);

  // Say the ticket closes while "It still" is in the box: the composer stays and there is no
  // closing line. Once the box is emptied, or holds only spaces, the closing line and the footer
  // take over.
  return (
    <section ref={pane} className={styles.conversation} aria-label={ticket.subject}>
      <header>
        <div>
          <h2 className="ellipsis" title={ticket.subject}>
            {ticket.subject}
          </h2>
          <p className={styles.facts}>
            <span>
              <SupIcon name="lock" />
              {t('Private')}
            </span>
            <span>{t('Opened {date}', { date: openedOn(ticket.createdAt) })}</span>
            <span>{tCount(messages.length, '{count} message', '{count} messages')}</span>
            {images > 0 && (
              <span className={styles.wide}>
                {t('{count} of {max} images', { count: images, max: IMAGES_PER_TICKET })}
              </span>
            )}
          </p>
        </div>
        <StatusPill ticket={ticket} />
      </header>
      <StatusBanner ticket={ticket} />
      <Thread
        ticketId={ticketId}
        ownerId={ticket.userId}
        messages={messages}
        newCount={newCount}
        closingLabel={
          hasComposer ? undefined : t('Closed by the team · {date}', { date: dayMonth(ticket.updatedAt) })
        }
      />
      {hasComposer ? (
        <Composer {...reply} />
      ) : (
        <footer className={styles.closed}>
          <SupIcon name="lock" />
          <p>
            <b>{t('This ticket is closed')}</b>{' '}
            <small className={styles.wide}>
              {t("Still happening? Message the team again and they'll pick it up.")}
            </small>
          </p>
          <Button icon={<SupIcon name="discord" />} onClick={singlePress(joinDiscord)}>
            {t('Join our Discord')}
          </Button>
          <Button
            look="primary"
            onClick={() => {
              // The subject goes into the draft first, so that it is already there when onCompose
              // runs.
              prefillNewTicket(ticket.subject);
              onCompose();
            }}
          >
            {t('Message the team again')}
          </Button>
        </footer>
      )}
    </section>
  );
}
