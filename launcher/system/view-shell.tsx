import { QueryErrorResetBoundary } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Component, Suspense } from 'react';
import { errorFacts } from '#launcher/data/error-facts.ts';
import { useT } from '#launcher/kit/text.ts';
import { forgetFailedLoads } from './lazy-page.tsx';

export interface ErrorViewProps {
  error: unknown;
  /** Draws the content again; what had failed to load is asked for once more. */
  reset: () => void;
}

interface BoundaryProps {
  fallback: (props: ErrorViewProps) => ReactNode;
  onReset: () => void;
  resetKeys: readonly unknown[];
  children: ReactNode;
}

interface BoundaryState {
  /** A record of its own, because anything can be thrown. */
  caught: { error: unknown } | null;
}

/** React offers this to classes only. */
class ErrorBoundary extends Component<BoundaryProps, BoundaryState> {
  override state: BoundaryState = { caught: null };

  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });

  reset = (): void => {
    forgetFailedLoads();
    this.props.onReset();
    this.setState({ caught: null });
  };

  override componentDidUpdate({ resetKeys }: BoundaryProps): void {
    const changed = resetKeys.some((key, index) => !Object.is(key, this.props.resetKeys[index]));
    if (this.state.caught && changed) this.reset();
  }

  override render(): ReactNode {
    const { caught } = this.state;
    return caught ? this.props.fallback({ error: caught.error, reset: this.reset }) : this.props.children;
  }
}

interface ViewShellProps {
  skeleton?: ReactNode;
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
        <ErrorBoundary fallback={errorFallback ?? plain} onReset={reset} resetKeys={resetKeys}>
          <Suspense fallback={skeleton === undefined ? t('Loading…') : skeleton}>{children}</Suspense>
        </ErrorBoundary>
      )}
    </QueryErrorResetBoundary>
  );
}
