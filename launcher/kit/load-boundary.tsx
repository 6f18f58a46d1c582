import { QueryErrorResetBoundary } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Suspense } from 'react';
import { ErrorBoundary } from './error-boundary.tsx';
import { QsPanelError, QsPanelLoading } from './panel-states.tsx';

interface Props {
  /** What failed, in the owner's words. */
  errorTitle: string;
  skeleton?: ReactNode;
  /** A change of it clears a failure. */
  resetKey?: unknown;
  children: ReactNode;
}

/** For a part of a page or sheet that reads data of its own: it waits and fails alone, and offers "Try again". */
export const LoadBoundary = ({ errorTitle, skeleton = <QsPanelLoading />, resetKey, children }: Props) => (
  <QueryErrorResetBoundary>
    {({ reset: resetQueries }) => (
      <ErrorBoundary
        onReset={resetQueries}
        resetKeys={[resetKey]}
        fallback={({ error, reset }) => (
          <QsPanelError title={errorTitle} error={error} onRetry={reset} retrying={false} />
        )}
      >
        <Suspense fallback={skeleton}>{children}</Suspense>
      </ErrorBoundary>
    )}
  </QueryErrorResetBoundary>
);
