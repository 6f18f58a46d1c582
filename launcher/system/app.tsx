import { useEffect, useState } from 'react';
import { authOpts, useMe } from '#launcher/data/account.ts';
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import { DASHBOARD_VIEW, isAuthView } from '#launcher/data/app-view.ts';
import { gameOpts } from '#launcher/data/games.ts';
import { useIsRead } from '#launcher/data/query.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { useAutoUpdateStatus } from '#launcher/data/system.ts';
import { storedFlag } from '#launcher/kit/stored.ts';
import { workWhenIdle } from './idle-work.ts';
import { lazyPage } from './lazy-page.tsx';
import { QuietAppLoading } from './screens/app-fallback.tsx';
import { useLegalGate } from './sign-in/legal-gate.tsx';
import { useAppSession } from './use-app-session.ts';

const QuietAuthScreen = lazyPage(async () => (await import('./sign-in/auth-screen.tsx')).QuietAuthScreen);
const ExpiredScreen = lazyPage(async () => (await import('./sign-in/expired-screen.tsx')).ExpiredScreen);
const AuthenticatedApp = lazyPage(
  async () => (await import('./shell/authenticated-app.tsx')).AuthenticatedApp,
);

const wasSignedIn = storedFlag('kvr:wasSignedIn');

/** Asks for the account, and meanwhile loads the screen on which the last run ended: most likely it is due again. */
export function preloadApp(): void {
  void queryClient.prefetchQuery(authOpts.me);
  (wasSignedIn.get() ? AuthenticatedApp : QuietAuthScreen).preload();
}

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
export const App = () => (useIsRead(authOpts.me) ? <Gates /> : <QuietAppLoading />);

function Gates() {
  const { data: account } = useMe();
  const session = useAppSession(account);
  const { view, handleAuth, handleLogout } = session;
  const { label: version } = useAppVersionInfo();
  const [updateDismissed, onDismissUpdate] = useUpdateDismissal();
  const isSignedIn = account !== null;
  // A log-out or an expiry must find them there.
  useEffect(
    () => (isSignedIn ? workWhenIdle([QuietAuthScreen.preload, ExpiredScreen.preload]) : undefined),
    [isSignedIn],
  );
  const isVerified = Boolean(account?.user.emailVerifiedAt);
  useEffect(() => wasSignedIn.set(isVerified), [isVerified]);
  // While the legal documents are being asked for. A log-in is on screen sooner without it.
  useEffect(() => {
    if (!isVerified) return;
    AuthenticatedApp.preload();
    void queryClient.prefetchQuery(gameOpts.list);
    void queryClient.prefetchQuery(gameOpts.userGames);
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
        onForgot={() => session.setView({ kind: 'forgot-password' })}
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
      initialEmail={session.expired?.email ?? ''}
      version={version}
      updateDismissed={updateDismissed}
      onDismissUpdate={onDismissUpdate}
    />
  );
}
