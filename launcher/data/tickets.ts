import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale } from './query.ts';
import { ticketKeys } from './query-keys.ts';

export const ticketOpts = {
  list: queryOptions({
    queryKey: ticketKeys.list,
    queryFn: async () => unwrapIpc(await api.getTickets()),
    refetchInterval: 30_000,
  }),
  unread: queryOptions({
    queryKey: ticketKeys.unread,
    queryFn: async () => unwrapIpc(await api.getTicketUnread()),
  }),
};

/** Unread support replies. Invalidates the tickets when the count rises. */
export function useTicketUnread() {
  const query = useQuery({ ...ticketOpts.unread, refetchInterval: 120_000 });
  const total = query.data?.total;
  const known = useRef(total);
  useEffect(() => {
    if (total === undefined) return;
    if (known.current !== undefined && total > known.current) markStale(ticketKeys.list, ticketKeys.details);
    known.current = total;
  }, [total]);
  return query;
}
