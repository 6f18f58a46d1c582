import { useEffect, useRef, useState } from 'react';
import { useMarkTicketRead } from '#launcher/data/ticket-thread.ts';
import { useTicketUnread } from '#launcher/data/tickets.ts';
import { useHasFocus } from '#launcher/kit/use-has-focus.ts';

const MARK_GAP_MS = 1500;

/**
 * Marks a shown ticket read, and again for each reply that comes meanwhile; but only while the window has the focus,
 * since nobody reads it behind a game. Returns how many replies to mark as new, which outlasts their being read.
 */
export function useReadMarker(ticketId: string, unreadAtOpening: number): number {
  const { mutate: markRead } = useMarkTicketRead(ticketId);
  const { data, dataUpdatedAt: polledAt } = useTicketUnread();
  const polled = data?.unread[ticketId] ?? 0;
  const hasFocus = useHasFocus();
  const markedAt = useRef<number | null>(null);

  const [newCount, setNewCount] = useState(unreadAtOpening);
  if (polled > 0 && polled !== newCount) setNewCount(polled);

  useEffect(() => {
    const last = markedAt.current;
    if (!hasFocus || (last !== null && (polled <= 0 || polledAt <= last))) return;
    const timer = setTimeout(
      () => {
        markedAt.current = Date.now();
        markRead();
      },
      last === null ? 0 : last + MARK_GAP_MS - Date.now(),
    );
    return () => clearTimeout(timer);
  }, [hasFocus, polled, polledAt, markRead]);

  return newCount;
}
