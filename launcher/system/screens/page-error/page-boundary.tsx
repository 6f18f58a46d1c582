import type { ReactNode } from 'react';
import { useEffect } from 'react';
import { reportCaughtError } from '#launcher/data/error-facts.ts';
import type { ErrorViewProps } from '#launcher/kit/error-boundary.tsx';
import { ViewShell } from '../../view-shell.tsx';
import { QuietPageError } from './page-error.tsx';

interface Props {
  pageTitle: string;
  onBack?: () => void;
  backLabel?: string;
  /** Another page: an error is forgotten. */
  resetKey: unknown;
  /** What shows while the page's data or code is on its way. */
  skeleton?: ReactNode;
  children: ReactNode;
}

/** A page that fails is replaced alone. */
export const QuietPageBoundary = ({ resetKey, skeleton, children, ...page }: Props) => (
  <ViewShell
    resetKeys={[resetKey]}
    skeleton={skeleton}
    errorFallback={(failure) => <PageFailure {...failure} {...page} />}
  >
    {children}
  </ViewShell>
);

type FailureProps = ErrorViewProps & Pick<Props, 'pageTitle' | 'onBack' | 'backLabel'>;

function PageFailure({ error, reset, pageTitle, ...back }: FailureProps) {
  useEffect(() => reportCaughtError(error, `page: ${pageTitle}`), [error, pageTitle]);
  return <QuietPageError pageTitle={pageTitle} error={error} onRetry={reset} {...back} />;
}
