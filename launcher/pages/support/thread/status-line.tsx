/*
 * Tells the customer what happens next with a ticket, as a short pill and as a fuller banner with
 * the steps. Both take their words from useNext, which goes from status to tone and from tone to
 * text. For an unknown status there is no such text: the pill then shows the bare status and the
 * banner renders nothing.
 */
import type { SupIconName } from '#launcher/kit/icons/support-icons.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { SupportTicket } from '#shared/support/tickets.ts';
import type { Tone } from '../model/tickets.ts';
import { STATUSES, statusInfo } from '../model/tickets.ts';
import { useDateWords } from '../model/words.ts';
import { StatusTag } from '../status.tsx';
import styles from './status-line.module.css';

interface Next {
  icon: SupIconName;
  title: string;
  body: string;
  /** Title and body in one, for the pill. */
  line: string;
}

/** What happens next; nothing for a status that this version doesn't know. */
function useNext(ticket: SupportTicket) {
  const t = useT();
  // The day of the last change stands for the day of closing; the closed texts alone use it.
  const date = useDateWords().dayMonth(ticket.updatedAt);
  // Partial because "other" has no entry, which makes both callers check for a missing one.
  const next: Partial<Record<Tone, Next>> = {
    open: {
      icon: 'clock',
      title: t("It's with the team"),
      body: t("They'll pick it up soon. Replies show up right here."),
      line: t("It's in. The team will pick it up."),
    },
    prog: {
      icon: 'person',
      title: t('Someone on the team is on it'),
      body: t("You'll see their reply right here."),
      line: t('Someone on the team is on it.'),
    },
    wait: {
      icon: 'reply',
      title: t('The team asked you something'),
      body: t("Reply below and they'll pick it straight back up."),
      line: t('The team asked you something. Reply below.'),
    },
    closed: {
      icon: 'check',
      title: t('The team closed this on {date}', { date }),
      body: t('You can still read it. To reply, message the team again.'),
      line: t('The team closed it on {date}.', { date }),
    },
  };
  const info = statusInfo(ticket.status, t);
  // For "in_progress" this gives the tone "prog", its translated label and the entry with the
  // person icon.
  return { ...info, next: next[info.tone] };
}

/** Shows in the header wherever the banner doesn't. */
export function StatusPill({ ticket }: { ticket: SupportTicket }) {
  const { next } = useNext(ticket);
  // data-has-banner rests on the same condition as the banner's early return; change the two
  // together.
  return (
    <div className={styles.pill} data-has-banner={next ? true : undefined}>
      <StatusTag status={ticket.status} filled />
      {next && <small>{next.line}</small>}
    </div>
  );
}

export function StatusBanner({ ticket }: { ticket: SupportTicket }) {
  const t = useT();
  const { tone, label, next } = useNext(ticket);
  // Stays below the hooks, which have to run in the same order at each render.
  if (!next) return null;
  // Just the step with the ticket's tone becomes a tag: for "waiting" that is the third of four,
  // and the others stay plain labels.
  return (
    <div className={styles.banner} data-tone={tone}>
      <SupIcon name={next.icon} />
      <p>
        <b>{next.title}</b> <small>{next.body}</small>
      </p>
      <ol aria-label={t('Ticket status: {status}', { status: label })}>
        {STATUSES.map((step) => (
          <li key={step.status} aria-current={step.tone === tone ? 'step' : undefined}>
            {step.tone === tone ? (
              <StatusTag status={step.status} filled />
            ) : (
              statusInfo(step.status, t).label
            )}
          </li>
        ))}
      </ol>
    </div>
  );
}
