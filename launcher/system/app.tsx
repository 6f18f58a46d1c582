import { useEffect, useState } from 'react';
import { useMe } from '../data/account.ts';
import { useAutoUpdateStatus } from '../data/system.ts';
import { useAppVersionInfo } from './app-version.ts';
import { DASHBOARD_VIEW, isAuthView } from './app-view.ts';
import { lazyPage } from './lazy-page.tsx';
import { QuietAuthScreen } from './sign-in/auth-screen.tsx';
import { ExpiredScreen } from './sign-in/expired-screen.tsx';
import { useLegalGate } from './sign-in/legal-gate.tsx';
import { useAppSession } from './use-app-session.ts';

// The pages behind it are most of the interface, and a log-in has no use for them.
const AuthenticatedApp = lazyPage(
  async () => (await import('./shell/authenticated-app.tsx')).AuthenticatedApp,
);

/** A notice that was put away comes back when the update has arrived or failed. */
function useUpdateDismissal(): [boolean, () => void] {
  const word = useAutoUpdateStatus().data?.state;
  const [isDismissed, setDismissed] = useState(false);
  useEffect(() => {
    if (word === 'downloaded' || word === 'error') setDismissed(false);
  }, [word]);
  return [isDismissed, () => setDismissed(true)];
}

/** Leads through sign-in, verification and new terms to the streamer's pages. */
export function App() {
  const { data: account } = useMe();
  const session = useAppSession(account);
  const { view, handleAuth, handleLogout } = session;
  const { label: version } = useAppVersionInfo();
  const [updateDismissed, onDismissUpdate] = useUpdateDismissal();
  const isVerified = Boolean(account?.user.emailVerifiedAt);
  useEffect(() => {
    // While the legal documents are still being looked at.
    if (isVerified) AuthenticatedApp.preload();
  }, [isVerified]);
  const legalGate = useLegalGate(account && isVerified ? account.user.id : null, handleLogout);

  if (account && isVerified) {
    return (
      legalGate ?? (
        <AuthenticatedApp
          // Nothing of one account stays on screen for the next.
          key={account.user.id}
          account={account}
          view={isAuthView(view) ? DASHBOARD_VIEW : view}
          setView={session.setView}
          version={version}
          onLogout={handleLogout}
        />
      )
    );
  }

  const authView = isAuthView(view) ? view : ({ kind: 'login' } as const);
  if (!account && session.expired && authView.kind === 'login') {
    return (
      <ExpiredScreen
        account={session.expired}
        onAuth={handleAuth}
        onNotYou={session.handleNotYou}
        onForgot={session.handleForgot}
      />
    );
  }
  return (
    <QuietAuthScreen
      view={account ? 'verify' : authView.kind}
      onNavigate={(kind) => session.setView(kind === 'reset-password' ? authView : { kind })}
      onAuth={handleAuth}
      resetTokens={authView.kind === 'reset-password' ? authView : null}
      verifyUser={account?.user ?? null}
      onLogout={handleLogout}
      initialEmail={session.carriedEmail}
      version={version}
      updateDismissed={updateDismissed}
      onDismissUpdate={onDismissUpdate}
    />
  );
}
