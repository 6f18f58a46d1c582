/*
 * Lays out the support tickets as a list with a pane beside it, which holds one ticket's
 * conversation or the form for a new ticket. The list query and the polled unread count feed both
 * the choice of the ticket to show and the unread number handed to the pane. A ticket id from the
 * parent wins over the default id kept in state here. Once the list has loaded or failed, with no
 * ticket to show and no form open, the pane goes and the welcome text or the error takes both
 * columns.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { markStale } from '#launcher/data/query.ts';
import { ticketKeys } from '#launcher/data/query-keys.ts';
import { ticketOpts, useTicketUnread } from '#launcher/data/tickets.ts';
import { LoadBoundary } from '#launcher/kit/load-boundary.tsx';
import { QsPanelError } from '#launcher/kit/panel-states.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { NewTicketPane } from './compose/new-ticket-pane.tsx';
import { TicketList } from './list/ticket-list.tsx';
import { defaultTicketId, sortTickets, unreadFor } from './model/tickets.ts';
import styles from './support.module.css';
import { TicketPane } from './thread/ticket-pane.tsx';
import { Welcome } from './welcome.tsx';

/**
 * Limits the refreshes on focus to one per 30 seconds, so that switching windows back and forth
 * doesn't refetch each time.
 */
const FOCUS_REFRESH_MS = 30_000;

interface Props {
  ticketId: string | undefined;
  isComposing: boolean;
  onComposing: (isComposing: boolean) => void;
  onOpenTicket: (ticketId: string) => void;
}

/** The ticket list, and beside it a conversation or the form. The form works without the list. */
export function TicketsArea({ ticketId, isComposing, onComposing, onOpenTicket }: Props) {
  const t = useT();
  const list = useQuery(ticketOpts.list);
  const polled = useTicketUnread().data?.unread;
  // While the list loads, or if it failed, this is empty and the lookups below find nothing.
  const tickets = useMemo(() => sortTickets(list.data ?? []), [list.data]);
  useRefreshOnFocus();

  // Chosen once: the first unread ticket is read as soon as it shows, and the next one would take its place.
  const [defaultId, setDefaultId] = useState<string>();
  const isListed = tickets.some(({ id }) => id === defaultId);
  // A ticketId from the parent clears the kept id, so that coming back without one chooses afresh.
  // Otherwise the kept id holds for as long as the list contains it.
  const keptId = ticketId ? undefined : isListed ? defaultId : defaultTicketId(tickets, polled);
  // Setting state while rendering makes React render again at once; the comparison is what ends
  // the loop.
  if (keptId !== defaultId) setDefaultId(keptId);
  // A ticketId that the list doesn't hold still opens in the pane. Only `shown` is undefined then,
  // and the pane gets 0 as its unread count.
  const shownId = ticketId ?? keptId;
  const shown = tickets.find(({ id }) => id === shownId);

  // The form that had the focus is gone, so its ticket takes it.
  const [sentId, setSentId] = useState<string>();
  // Opening from the list clears the sent id, so a ticket that was just sent doesn't take the
  // focus again when it's picked there.
  const open = (id: string, isSent: boolean) => {
    setSentId(isSent ? id : undefined);
    onOpenTicket(id);
  };

  const compose = () => onComposing(true);
  // A pending list keeps the pane, because it isn't known yet whether there is a ticket to put in
  // it.
  const hasPane = isComposing || shownId !== undefined || list.isPending;
  return (
    <>
      <div className={hasPane ? styles.list : styles.both}>
        {list.isPending ? (
          <ColumnWait label={t('Your tickets')} />
        ) : !list.data ? (
          <QsPanelError
            title={t("Couldn't load your tickets")}
            body={t('Check your connection and try again.')}
            onRetry={() => list.refetch()}
            retrying={list.isFetching}
          />
        ) : hasPane ? (
          <TicketList
            {...{ tickets, polled, shownId, isComposing }}
            onOpen={(id) => open(id, false)}
            onCompose={compose}
          />
        ) : (
          <Welcome onMessageTeam={compose} />
        )}
      </div>
      {hasPane && (
        <div className={styles.pane}>
          {isComposing ? (
            <NewTicketPane onCancel={() => onComposing(false)} onCreated={(id) => open(id, true)} />
          ) : shownId ? (
            <LoadBoundary
              key={shownId}
              errorTitle={t("Couldn't load this ticket")}
              skeleton={<ColumnWait label={t('Loading…')} />}
            >
              <TicketPane
                ticketId={shownId}
                unread={shown ? unreadFor(shown, polled) : 0}
                takesFocus={shownId === sentId}
                onCompose={compose}
              />
            </LoadBoundary>
          ) : (
            <ColumnWait label={t('Loading…')} />
          )}
        </div>
      )}
    </>
  );
}

const ColumnWait = ({ label }: { label: string }) => (
  <div className={styles.waiting} role="status" aria-busy aria-label={label}>
    <Spinner />
  </div>
);

/**
 * The time of the last refresh lives in the effect and starts at mounting. A focus after 10 s does
 * nothing; one after 31 s marks the queries stale and starts the next 30 s.
 */
function useRefreshOnFocus(): void {
  useEffect(() => {
    let refreshedAt = performance.now();
    function refresh() {
      if (performance.now() - refreshedAt < FOCUS_REFRESH_MS) return;
      refreshedAt = performance.now();
      markStale(ticketKeys.unread, ticketKeys.list);
    }
    addEventListener('focus', refresh);
    return () => removeEventListener('focus', refresh);
  }, []);
}
