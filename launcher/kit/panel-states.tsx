/*
 * Draws what a panel shows while it has no content: placeholder rows during loading, an
 * explanation when it is empty, or an alert with a retry button after a failure. The components
 * keep no state of their own; the parent picks one, and reports a running retry through
 * `retrying`. The thrown value goes through the host's `describeError`, and the result becomes the
 * text for the copy button.
 */
import type { ReactNode } from 'react';
import { Button } from './button.tsx';
import { CopyDetailsButton } from './copy-details.tsx';
import { QsIcon } from './icons/screen-icons.tsx';
import { useKitHost } from './kit-host.ts';
import styles from './panel-states.module.css';
import { Skeleton } from './skeleton.tsx';
import { Spinner } from './spinner.tsx';
import { useT } from './text.ts';

const MAX_ROWS = 8;

interface LoadingProps {
  /** Roughly the expected number of rows. */
  rows?: number;
  label?: string;
}

/** A list's loading placeholder. The label appears only after a long wait. */
export function QsPanelLoading({ rows = 3, label }: LoadingProps) {
  const t = useT();
  // Rounds down first, then keeps the result between 1 and `MAX_ROWS`, so an expected count of 0
  // still draws a row: 2.5 gives 2, and 20 gives 8.
  const count = Math.min(MAX_ROWS, Math.max(1, Math.floor(rows)));
  return (
    <div className={styles.loading} aria-busy>
      <div aria-hidden>
        {Array.from({ length: count }, (_, row) => row).map((row) => (
          <span key={row}>
            <Skeleton width={40} height={40} />
            <span>
              <Skeleton width={`${46 - (row % 3) * 8}%`} />
              <Skeleton width={`${68 - (row % 2) * 14}%`} height={10} />
            </span>
          </span>
        ))}
      </div>
      <p>
        <Spinner />
        {label ?? t('Loading…')}
      </p>
    </div>
  );
}

interface EmptyStateProps {
  icon: ReactNode;
  title: string;
  /**
   * Wrapped in a `<p>`, so it should be text or inline elements. A block such as a `<div>` belongs
   * in `action`, which is placed as it is.
   */
  children?: ReactNode;
  action?: ReactNode;
}

/** Explains an empty panel, and offers the action that fills it. */
export function EmptyState({ icon, title, children, action }: EmptyStateProps) {
  return (
    <div className={styles.state}>
      <span className={styles.badge}>{icon}</span>
      <h3>{title}</h3>
      {children && <p>{children}</p>}
      {action}
    </div>
  );
}

interface ErrorProps {
  title: string;
  body?: string;
  /** The thrown value, for the support details. */
  error?: unknown;
  onRetry: () => void;
  /**
   * Disables the retry button and marks it busy, so `onRetry` can't be started again by a press
   * until the parent sets this back to false.
   */
  retrying: boolean;
}

/** Shown in place of content that failed to load. */
export function QsPanelError({ title, body, error, onRetry, retrying }: ErrorProps) {
  const t = useT();
  return (
    <div className={styles.state} role="alert">
      <span className={styles.badge}>
        <QsIcon name="cloudAlert" />
      </span>
      <h3>{title}</h3>
      <p>{body ?? t('Check your connection and try again. Nothing was changed.')}</p>
      <div className={styles.buttons}>
        <Button
          look="primary"
          size="small"
          icon={<QsIcon name="refresh" />}
          busy={retrying}
          disabled={retrying}
          onClick={onRetry}
        >
          {t('Try again')}
        </Button>
        {error !== undefined && <CopyErrorButton error={error} />}
      </div>
    </div>
  );
}

/**
 * A component of its own, so that the host is asked to describe an error just when there is one.
 * `undefined` alone counts as none: a thrown `null` still gets its button.
 */
function CopyErrorButton({ error }: { error: unknown }) {
  const t = useT();
  const { line, requestId } = useKitHost().describeError(error);
  // The request line is left out when there is no id. With one, the text reads "Error: DB_ERROR —
  // No rows", then "Request: req-7" on the next line.
  const lines = [`${t('Error')}: ${line}`, ...(requestId ? [`${t('Request')}: ${requestId}`] : [])];
  return <CopyDetailsButton text={lines.join('\n')} />;
}
