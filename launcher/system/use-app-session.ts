import { useEffect, useEffectEvent, useInsertionEffect, useRef, useState } from 'react';
import { logOut, primaryLiveIdentity, startWithOtherAccount } from '#launcher/data/account.ts';
import type { AppView } from '#launcher/data/app-view.ts';
import { DASHBOARD_VIEW } from '#launcher/data/app-view.ts';
import { interruptedPage } from '#launcher/data/saving/kept-draft.ts';
import { accountForgotten, authEvents } from '#launcher/data/sign-in.ts';
import type { AccountSnapshot } from './shell/page-row.ts';
import type { DeepLink } from './start/deep-links.ts';
import { takeDeepLinks } from './start/deep-links.ts';

/** Whom the expired-session screen speaks to. */
export interface ExpiredAccount {
  email: string;
  handle: string | null;
}

/** Where the streamer is, and how their last session ended. */
export function useAppSession(account: AccountSnapshot | null) {
  const [view, setView] = useState<AppView>({ kind: 'login' });
  const [expired, setExpired] = useState<ExpiredAccount | null>(null);

  const last = useRef<ExpiredAccount | null>(null);
  useEffect(() => {
    if (!account) return;
    const handle = primaryLiveIdentity(account.liveIdentities)?.handle ?? null;
    last.current = { email: account.user.email, handle };
  }, [account]);

  // Maintenance hides the application, which would end a plain effect.
  useInsertionEffect(
    () =>
      authEvents.on(() => {
        setView({ kind: 'login' });
        setExpired(last.current);
      }),
    [],
  );

  const follow = useEffectEvent((link: DeepLink) => {
    if (link.kind === 'hand-over') {
      // The open page may be about something that only the last account has.
      setView(DASHBOARD_VIEW);
      void startWithOtherAccount();
    }
    // Whoever is signed in keeps their page, and what they are typing.
    else if (!account) setView({ kind: 'reset-password', ...link.tokens });
  });
  useEffect(() => takeDeepLinks((link) => follow(link)), []);

  return {
    view,
    setView,
    expired,
    /** After any sign-in: the gates decide what comes next. An interrupted editor opens again on its page. */
    handleAuth() {
      setExpired(null);
      setView(interruptedPage() ?? DASHBOARD_VIEW);
    },
    handleLogout() {
      setExpired(null);
      setView({ kind: 'login' });
      void logOut();
    },
    handleNotYou() {
      accountForgotten.emit('discard');
      setExpired(null);
    },
  };
}
