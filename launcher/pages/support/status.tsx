/*
 * Draws a ticket's status as a coloured tag and lists the known statuses with an explanation each.
 * Looks and lines are keyed by tone, not by the raw status, so "in_progress" is found under
 * "prog". A status outside STATUSES gets the tone "other": it keeps its raw text and looks like a
 * closed one, but without the check mark.
 */
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { StatusText } from '#launcher/kit/status-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { STATUSES, statusInfo } from './model/tickets.ts';
import styles from './status.module.css';

const LOOKS = { open: 'ok', prog: 'warn', wait: 'busy', closed: 'off', other: 'off' } as const;

interface TagProps {
  status: string;
  /** On a tinted pill. */
  filled?: boolean;
}

export function StatusTag({ status, filled }: TagProps) {
  const { tone, label } = statusInfo(status, useT());
  return (
    <StatusText
      tone={LOOKS[tone]}
      mark={tone === 'closed' ? <SupIcon name="check" /> : undefined}
      className={cx(styles.tag, filled && styles.filled)}
    >
      {label}
    </StatusText>
  );
}

/** The four states with a line each: from top to bottom, or side by side as steps. */
export function Legend({ variant }: { variant: 'legend' | 'steps' }) {
  const t = useT();
  const lines = {
    open: variant === 'steps' ? t("It's in. The team will pick it up.") : t('It lands in Your tickets.'),
    prog: t('Someone on the team is on it.'),
    wait: t('They asked something. Reply in the chat.'),
    closed: t("The team closes it when it's done."),
  };
  // The current step is fixed on "open" in the legend and absent from the steps, as neither
  // follows a particular ticket.
  return (
    <ol className={styles.states} data-variant={variant}>
      {STATUSES.map(({ status, tone }) => (
        <li key={status} aria-current={variant === 'legend' && tone === 'open' ? 'step' : undefined}>
          <StatusTag status={status} />
          <small>{lines[tone]}</small>
        </li>
      ))}
    </ol>
  );
}
