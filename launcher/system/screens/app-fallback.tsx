import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { classifyError, reportCaughtError } from '#launcher/data/error-facts.ts';
import { authKeys } from '#launcher/data/query-keys.ts';
import type { ErrorViewProps } from '#launcher/kit/error-boundary.tsx';
import type { Account } from '#shared/account/account.ts';
import { QuietAppErrorScreen } from './app-error-screen.tsx';
import { QuietBootScreen } from './boot-screen.tsx';
import { QuietOfflineScreen } from './offline-screen.tsx';

/** Nothing of the application can be drawn: for want of the service, or by a fault of its own. */
export function QuietAppFallback({ error, reset }: ErrorViewProps) {
  useEffect(() => reportCaughtError(error, 'app-boundary'), [error]);
  const cause = classifyError(error);
  return cause === 'bug' ? (
    <QuietAppErrorScreen error={error} onRetry={reset} />
  ) : (
    <QuietOfflineScreen cause={cause} error={error} onRecovered={reset} />
  );
}

/** The application's first data is on its way. */
export function QuietAppLoading() {
  const account = useQueryClient().getQueryData<Account | null>(authKeys.me);
  return <QuietBootScreen phase={account ? 'games' : 'account'} />;
}
