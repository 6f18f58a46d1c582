import type { ReactNode } from 'react';
import { IpcError } from '../data/ipc-error.ts';
import { Button } from './button.tsx';
import { QsIcon } from './icons/screen-icons.tsx';
import styles from './panel-states.module.css';
import { Spinner } from './spinner.tsx';
import { useT } from './text.ts';

export function LoadingState({ label }: { label: string }) {
  return (
    <div className={styles.state} role="status">
      <Spinner />
      <p>{label}</p>
    </div>
  );
}

interface EmptyStateProps {
  icon: ReactNode;
  title: string;
  children: ReactNode;
  action?: ReactNode;
}

/** Says what the place is for, and offers the button that starts it. */
export function EmptyState({ icon, title, children, action }: EmptyStateProps) {
  return (
    <div className={styles.state}>
      <span className={styles.badge}>{icon}</span>
      <h3>{title}</h3>
      <p>{children}</p>
      {action}
    </div>
  );
}

interface FailedStateProps {
  title: string;
  error: unknown;
  retrying: boolean;
  onRetry: () => void;
}

/** Plain words first; the code and the request's id are there for whoever helps. */
export function FailedState({ title, error, retrying, onRetry }: FailedStateProps) {
  const t = useT();
  const { code, requestId } = error instanceof IpcError ? error : { code: undefined, requestId: undefined };
  const offline = code === 'NETWORK_ERROR' || code === 'SERVER_ERROR';
  return (
    <div className={styles.state} role="alert">
      <span className={styles.badge}>
        <QsIcon name="cloudAlert" />
      </span>
      <h3>{title}</h3>
      <p>
        {offline || !(error instanceof Error)
          ? t('Check your internet connection, then try again. Nothing of yours is lost.')
          : error.message}
      </p>
      <Button look="primary" icon={<QsIcon name="refresh" />} busy={retrying} onClick={onRetry}>
        {retrying ? t('Trying…') : t('Try again')}
      </Button>
      {code && <code>{[code, requestId].filter(Boolean).join(' · ')}</code>}
    </div>
  );
}
