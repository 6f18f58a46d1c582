/*
 * Lays out a ticket's messages as one scrolling column with dividers for days, new replies and the
 * closing. The messages come in sorted, and firstNewMessageId turns the count of new replies into
 * the one message that gets the marker. useThreadFit says how many of the earliest are folded
 * away; those are still rendered, but hidden.
 */
import { memo, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { tCount, useLocale } from '#launcher/kit/text.ts';
import type { SupportTicketMessage } from '#shared/support/tickets.ts';
import { agentName, firstNewMessageId, hidesBody, isOwnMessage, time } from '../model/tickets.ts';
import { useDateWords } from '../model/words.ts';
import { AttachmentCard } from './attachment-card.tsx';
import { Bubble, Divider } from './bubble.tsx';
import styles from './thread.module.css';
import { useThreadFit } from './use-thread-fit.ts';

interface Props {
  ticketId: string;
  /**
   * Tells own messages from the team's where a message has no authorKind.
   */
  ownerId: string;
  /** Sorted. */
  messages: readonly SupportTicketMessage[];
  /**
   * Counted back from the last reply; at 0 there is no marker.
   */
  newCount: number;
  closingLabel?: string;
}

/**
 * A key for comparing local calendar days, not a label. It is undefined before the first message,
 * which therefore starts a day.
 */
const dayOf = (message: SupportTicketMessage | undefined) =>
  message && new Date(time(message.createdAt)).toDateString();

/** The conversation, by day. Memoised, since its pane renders at each key of the reply. */
export const Thread = memo(function Thread({ ticketId, ownerId, messages, newCount, closingLabel }: Props) {
  const locale = useLocale();
  const { clock, dayLabel } = useDateWords();
  // State rather than a ref, so that mounting the element causes a render that hands it to the
  // hooks below.
  const [box, setBox] = useState<HTMLElement | null>(null);
  const firstNewId = firstNewMessageId(messages, ownerId, newCount);
  // The first string changes when messages come, the second with whatever else alters the layout:
  // the marker's place, the closing line and the language.
  const { folded, hasEarlier, expand, onScroll } = useThreadFit(
    box,
    `${messages.length}:${messages.at(-1)?.id}`,
    `${firstNewId}:${closingLabel}:${locale}`,
  );
  useScrollCut(box);

  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it.
    <div ref={setBox} className={styles.thread} tabIndex={0} onScroll={onScroll}>
      {hasEarlier && (
        <Button
          look="quiet"
          size="small"
          className={styles.earlier}
          data-part="earlier"
          icon={<SupIcon name="up" />}
          onClick={expand}
        >
          {tCount(folded, 'Show {count} earlier message', 'Show {count} earlier messages')}
        </Button>
      )}
      {messages.map((message, index) => {
        // Undefined unless an agent with a name wrote it; the avatar is then left out too, and the
        // bubble speaks for the team.
        const name = agentName(message);
        // With 3 folded, messages 0 to 2 are hidden and message 3 gets a day divider even if it
        // shares its day with message 2, whose divider may be hidden along with its unit.
        return (
          <div key={message.id} className={styles.unit} data-part="unit" hidden={index < folded}>
            {(index === folded || dayOf(message) !== dayOf(messages[index - 1])) && (
              <Divider data-part="day">{dayLabel(message.createdAt)}</Divider>
            )}
            {message.id === firstNewId && (
              <Divider isNew>{tCount(newCount, 'New reply', 'New replies')}</Divider>
            )}
            {message.authorKind === 'system' ? (
              <p role="note" className={styles.note}>
                {message.body} · {clock(message.createdAt)}
              </p>
            ) : (
              <Bubble
                isOwn={isOwnMessage(message, ownerId)}
                name={name}
                avatarUrl={name && message.authorAvatar}
                time={clock(message.createdAt)}
                text={hidesBody(message) ? undefined : message.body}
              >
                {message.attachments?.map((attachment) => (
                  <AttachmentCard key={attachment.id} ticketId={ticketId} attachment={attachment} />
                ))}
              </Bubble>
            )}
          </div>
        );
      })}
      {closingLabel && (
        <Divider data-part="end">
          <SupIcon name="check" />
          {closingLabel}
        </Divider>
      )}
    </div>
  );
});
