/*
 * Wraps content in a suspense fallback for loading and an error boundary for failures. The
 * suspense lies inside the boundary, so an error thrown while loading still reaches it. A reset
 * clears failed page loads and failed queries together before the content is drawn again.
 */
import { QueryErrorResetBoundary } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Suspense } from 'react';
import { errorFacts } from '#launcher/data/error-facts.ts';
import type { ErrorViewProps } from '#launcher/kit/error-boundary.tsx';
import { ErrorBoundary } from '#launcher/kit/error-boundary.tsx';
import { useT } from '#launcher/kit/text.ts';
import { forgetFailedLoads } from './lazy-page.tsx';

interface ViewShellProps {
  /**
   * Left out, it gives the loading text; null shows nothing while the content loads.
   */
  skeleton?: ReactNode;
  /**
   * Takes the place of the plain one-line message.
   */
  errorFallback?: (props: ErrorViewProps) => ReactNode;
  /** A change of one of them clears an error. */
  resetKeys?: readonly unknown[];
  children: ReactNode;
}

/** Catches what its content can't be drawn without: data on its way, and errors. */
export function ViewShell({ skeleton, errorFallback, resetKeys = [], children }: ViewShellProps) {
  const t = useT();
  const plain = ({ error }: ErrorViewProps) => (
    <p role="alert">{t('Something went wrong: {message}', { message: errorFacts(error).message })}</p>
  );
  return (
    <QueryErrorResetBoundary>
      {({ reset }) => (
        <ErrorBoundary
          fallback={errorFallback ?? plain}
          onReset={() => {
            // Both kinds of remembered failure have to go, or the content drawn again could meet
            // the old error at once.
            forgetFailedLoads();
            reset();
          }}
          resetKeys={resetKeys}
        >
          <Suspense fallback={skeleton === undefined ? t('Loading…') : skeleton}>{children}</Suspense>
        </ErrorBoundary>
      )}
    </QueryErrorResetBoundary>
  );
}
