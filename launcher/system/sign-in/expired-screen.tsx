/*
 * Shows who was signed in and lets the same person log in again, with the address locked in the
 * login form. A successful log-in goes straight out through onAuth. Leaving for another account
 * depends on unsaved work: without any, onNotYou runs at once, otherwise a confirmation comes
 * first. A LIVE that is still running gets its own band above the form.
 */
import { useId, useState } from 'react';
import { isLiveOn, useLiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { interruptedPage } from '#launcher/data/saving/kept-draft.ts';
import { unsaved } from '#launcher/data/saving/lanes.ts';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { AccountUser } from '#shared/account/account.ts';
import { initialOf } from '#shared/text.ts';
import { LiveBand, LiveChip } from '../screens/frame/live-chip.tsx';
import { SystemFrame } from '../screens/frame/system-frame.tsx';
import { AuthCard } from './account-card.tsx';
import styles from './expired-screen.module.css';
import { LoginForm } from './forms/login-form.tsx';

interface Props {
  account: { email: string; handle: string | null };
  onAuth: (user: AccountUser) => void;
  /**
   * Gives up this account. With unsaved work it is called from the confirmation, not from the
   * form.
   */
  onNotYou: () => void;
  onForgot: (email: string) => void;
}

/** After a session that ended by itself: the way back to the same account. */
export function ExpiredScreen({ account: { email, handle }, onAuth, onNotYou, onForgot }: Props) {
  const t = useT();
  const titleId = useId();
  // The rest of a word that was meant for the page before goes nowhere.
  const titleRef = useFocusOnMount<HTMLHeadingElement>();
  // Whether the question about discarding is open. Closing it changes nothing else, so the login
  // form stays as it was.
  const [isAsking, setAsking] = useState(false);
  const live = useLiveSnapshot();
  // The hook stands to the left of "||" so that it runs on every render, whatever the rest yields.
  // Support drafts are asked for only where interruptedPage gives null or undefined. The result
  // both goes to the form and decides whether "not you" has to ask first.
  const hasUnsaved = useObservable(unsaved).size > 0 || Boolean(interruptedPage() ?? drafts.anyUnsent());
  useMarkRoot('ql-chrome');
  const bareHandle = handle?.replace(/^@/, '');
  const name = bareHandle ? `@${bareHandle}` : maskEmail(email);
  return (
    <SystemFrame chip={<LiveChip live={live} />}>
      <AuthCard labelledBy={titleId}>
        <div className={styles.content}>
          <div className={styles.who}>
            <span className={styles.avatar} aria-hidden>
              {initialOf(bareHandle || email)}
              <QsIcon name="lock" />
            </span>
            <b className="ellipsis" title={name}>
              {name}
            </b>
            <span className={styles.state}>
              <QsIcon name="clock" />
              {t('Signed out')}
            </span>
          </div>
          <header>
            <h1 id={titleId} ref={titleRef} tabIndex={-1}>
              {t('Log in again to continue')}
            </h1>
            <p>
              {t('Your session ended, which happens now and then to keep your account safe.')}{' '}
              {t('Log in to get back to your games.')}
            </p>
          </header>
          {isLiveOn(live) && (
            <LiveBand title={t('Your LIVE is still running')}>{t('Log in to get the app back.')}</LiveBand>
          )}
          <LoginForm
            onAuth={onAuth}
            onForgot={onForgot}
            lockedEmail={{ email, hasUnsaved, onNotYou: () => (hasUnsaved ? setAsking(true) : onNotYou()) }}
          />
        </div>
      </AuthCard>
      {isAsking && (
        <QgConfirm
          title={t('Discard your changes?')}
          confirmLabel={t('Discard')}
          onConfirm={onNotYou}
          onClose={() => setAsking(false)}
        >
          {t("Your changes aren't saved yet.")}
        </QgConfirm>
      )}
    </SystemFrame>
  );
}
