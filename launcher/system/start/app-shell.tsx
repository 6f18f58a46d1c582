import type { ReactNode } from 'react';
import type { RendererCrashInfo } from '#shared/app/renderer-crash.ts';
import { QuietAppErrorScreen } from '../screens/app-error-screen.tsx';
import { QuietAppFallback, QuietAppLoading } from '../screens/app-fallback.tsx';
import { ViewShell } from '../view-shell.tsx';
import { AppStatusGate } from './app-status-gate.tsx';
import { crashError, takeRendererCrash } from './crash-record.ts';

/** The application; or, after a crash, nothing of it but a way back. */
export function AppShell({ children }: { children: ReactNode }) {
  const crash = takeRendererCrash();
  if (crash) return <QuietCrashScreen crash={crash} />;
  return (
    <ViewShell skeleton={<QuietAppLoading />} errorFallback={(failure) => <QuietAppFallback {...failure} />}>
      <AppStatusGate>
        {(isClosed) => (
          <ViewShell
            skeleton={<QuietAppLoading />}
            errorFallback={(failure) => <QuietAppFallback {...failure} />}
            // What failed while the service let nobody in is tried again when it does.
            resetKeys={[isClosed]}
          >
            {children}
          </ViewShell>
        )}
      </AppStatusGate>
    </ViewShell>
  );
}

const QuietCrashScreen = ({ crash }: { crash: RendererCrashInfo }) => (
  <QuietAppErrorScreen kind="crash" error={crashError(crash)} at={crash.at} />
);
