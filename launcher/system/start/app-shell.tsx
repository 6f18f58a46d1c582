import type { ReactNode } from 'react';
import { useEffect } from 'react';
import type { RendererCrashInfo } from '#shared/renderer-crash.ts';
import { FailedState } from '../../kit/panel-states.tsx';
import { useT } from '../../kit/text.ts';
import { classifyError, reportCaughtError } from '../error-facts.ts';
import { QuietAppErrorScreen } from '../screens/app-error-screen.tsx';
import { SystemFrame } from '../screens/system-frame.tsx';
import type { ErrorViewProps } from '../view-shell.tsx';
import { ViewShell } from '../view-shell.tsx';
import { crashError, takeRendererCrash } from './crash-record.ts';

/** The application; or, after a crash, nothing of it but a way back. */
export function AppShell({ children }: { children: ReactNode }) {
  const crash = takeRendererCrash();
  if (crash) return <QuietCrashScreen crash={crash} />;
  return (
    <ViewShell
      skeleton={<AppLoadingSkeleton />}
      errorFallback={(failure) => <AppErrorFallback {...failure} />}
    >
      {children}
    </ViewShell>
  );
}

const QuietCrashScreen = ({ crash }: { crash: RendererCrashInfo }) => (
  <QuietAppErrorScreen kind="crash" error={crashError(crash)} at={crash.at} />
);

/** The same picture as the page's own splash, so that nothing flickers when it takes over. */
function AppLoadingSkeleton() {
  const t = useT();
  return (
    <div className="splash" role="status">
      <header>Kelvori</header>
      <div>
        <i />
        {t('Loading…')}
      </div>
    </div>
  );
}

function AppErrorFallback({ error, reset }: ErrorViewProps) {
  const t = useT();
  useEffect(() => reportCaughtError(error, 'app-boundary'), [error]);
  if (classifyError(error) === 'bug') return <QuietAppErrorScreen error={error} onRetry={reset} />;
  return (
    <SystemFrame>
      <FailedState title={t('We can’t reach Kelvori.')} error={error} retrying={false} onRetry={reset} />
    </SystemFrame>
  );
}
