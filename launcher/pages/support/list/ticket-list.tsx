/*
 * Lists the user's tickets with a filter, a row for the unsent draft and a folding group for the
 * closed ones. The tickets are split into open and closed once per render, and the counts, the
 * groups and the empty message all follow from that split. The filter and the fold are local
 * state, while the shown ticket and the composing flag come from the parent, which also handles
 * the clicks on rows.
 */
import { useState } from 'react';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { SupportTicket } from '#shared/support/tickets.ts';
import { hasText, useNewTicketDraft } from '../compose/new-ticket-draft.ts';
import type { PolledUnread } from '../model/tickets.ts';
import { isClosed, statusInfo, unreadFor } from '../model/tickets.ts';
import { useDateWords } from '../model/words.ts';
import { StatusTag } from '../status.tsx';
import styles from './ticket-list.module.css';

type Filter = 'all' | 'open' | 'closed';

interface Props {
  /** Sorted. */
  tickets: readonly SupportTicket[];
  polled: PolledUnread;
  /**
   * Stays set while the form is open, so it is read together with isComposing to decide which row
   * is current.
   */
  shownId: string | undefined;
  isComposing: boolean;
  onOpen: (ticketId: string) => void;
  onCompose: () => void;
}

export function TicketList({ tickets, polled, shownId, isComposing, onOpen, onCompose }: Props) {
  const t = useT();
  const draft = useNewTicketDraft();
  const [filter, setFilter] = useState<Filter>('all');
  // Goes one way: once unfolded, the closed group stays so until the list unmounts, even if the
  // filter changes in between.
  const [wantsClosed, setWantsClosed] = useState(false);
  // State instead of a ref, so the scroll hook gets the element in the render after it is
  // attached.
  const [box, setBox] = useState<HTMLElement | null>(null);
  useScrollCut(box);

  // Filtering keeps the order, so both parts stay sorted as the tickets came.
  const open = tickets.filter((ticket) => !isClosed(ticket));
  const closed = tickets.filter(isClosed);
  // Under 'all' this holds the open tickets alone, as the closed ones have their own group below.
  // With 3 open and 2 closed, 'all' lists 3 rows and a group of 2, while 'closed' lists the 2
  // directly.
  const listed = filter === 'closed' ? closed : open;
  const hasClosedGroup = filter === 'all' && closed.length > 0;
  // The row also shows for an empty draft while the form is open, so that the list has a current
  // row. An unsent draft keeps it after the form closes. The 'closed' filter hides it in both
  // cases.
  const hasDraftRow = filter !== 'closed' && (isComposing || hasText(draft));

  const row = (ticket: SupportTicket) => {
    // While the form is open no ticket is current; the draft row is.
    const isOn = !isComposing && ticket.id === shownId;
    return (
      <TicketRow
        key={ticket.id}
        ticket={ticket}
        isOn={isOn}
        unread={isOn ? 0 : unreadFor(ticket, polled)}
        onOpen={onOpen}
      />
    );
  };

  return (
    <section className={styles.list} aria-label={t('Your tickets')} data-composing={isComposing || undefined}>
      <header>
        <h2>{t('Your tickets')}</h2>
        <Segmented<Filter>
          label={t('Show')}
          size="small"
          value={filter}
          onChange={setFilter}
          options={[
            { value: 'all', label: t('All'), count: tickets.length },
            { value: 'open', label: statusInfo('open', t).label, count: open.length },
            { value: 'closed', label: t('Closed'), count: closed.length },
          ]}
        />
      </header>
      <div ref={setBox} className={styles.rows}>
        {hasDraftRow && (
          <button type="button" className={styles.row} aria-current={isComposing} onClick={onCompose}>
            <b className="ellipsis">{draft.title.trim() || t('New message')}</b> <time>{t('Now')}</time>{' '}
            <span className={styles.facts}>
              <SupIcon name="pen" />
              {t('Draft')} · {t('not sent yet')}
            </span>
          </button>
        )}
        {listed.map(row)}
        {hasClosedGroup && (
          <>
            <div className={styles.closed} data-folds={!wantsClosed || undefined}>
              <h3>
                {t('Closed')} <span>{closed.length}</span>
              </h3>
              {closed.map(row)}
            </div>
            {!wantsClosed && (
              <button type="button" className={styles.fold} onClick={() => setWantsClosed(true)}>
                <span>
                  <b>{t('Closed')}</b> · {tCount(closed.length, '{count} ticket', '{count} tickets')}
                </span>
                {t('Show')}
                <SupIcon name="down" />
              </button>
            )}
          </>
        )}
        {listed.length === 0 && !hasClosedGroup && !hasDraftRow && (
          <p className={styles.none}>
            <b>{filter === 'closed' ? t('No closed tickets') : t('No open tickets')}</b>{' '}
            {t('Try a different filter')}
          </p>
        )}
      </div>
      <footer>
        <SupIcon name="discord" />
        {t('Discord tickets stay in Discord. Replies show here and on your profile button.')}
      </footer>
    </section>
  );
}

interface RowProps {
  ticket: SupportTicket;
  isOn: boolean;
  /**
   * New replies to announce; 0 for the ticket on screen.
   */
  unread: number;
  onOpen: (ticketId: string) => void;
}

function TicketRow({ ticket, isOn, unread, onOpen }: RowProps) {
  const t = useT();
  const { rowTime, dayMonth } = useDateWords();
  // Left undefined at 0, which drops the badge and lets the tooltip fall back to the subject. With
  // 2 unread, the tooltip and the hidden text say "2 new replies" and the badge says "2 new".
  const replies = unread > 0 ? tCount(unread, '{count} new reply', '{count} new replies') : undefined;
  return (
    <button
      type="button"
      className={styles.row}
      aria-current={isOn}
      data-unread={unread > 0 || undefined}
      data-closed={isClosed(ticket) || undefined}
      title={replies ?? ticket.subject}
      onClick={() => onOpen(ticket.id)}
    >
      <b className="ellipsis">{ticket.subject}</b> <time>{rowTime(ticket.updatedAt)}</time>{' '}
      <span className={styles.facts}>
        <StatusTag status={ticket.status} />
        <span className="ellipsis">· {t('Opened {date}', { date: dayMonth(ticket.createdAt) })}</span>{' '}
        {replies && (
          <span className={styles.badge}>
            {t('{count} new', { count: unread })}
            <span className="visually-hidden"> · {replies}</span>
          </span>
        )}
      </span>
    </button>
  );
}
