/*
 * Shows the account form that the view asks for, and keeps what has to outlive a single form: the
 * address, the sign-up draft and the log-in notice. Forms report back through callbacks, go
 * updates the shared state, and onNavigate asks the parent for the next view. The parent owns the
 * view, so nothing changes on screen until it passes a new one.
 */
import type { ReactNode } from 'react';
import { Suspense, useState } from 'react';
import type { AuthView, ResetTokens } from '#launcher/data/app-view.ts';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { AccountUser } from '#shared/account/account.ts';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import { lazyPage } from '../lazy-page.tsx';
import styles from './account-card.module.css';
import { ForgotForm } from './forms/forgot-form.tsx';
import { FormHead } from './forms/form-kit.tsx';
import type { LoginNotice } from './forms/login-form.tsx';
import { LoginForm } from './forms/login-form.tsx';
import { ResetForm } from './forms/reset-form.tsx';
import type { SignupDraft } from './forms/signup-form.tsx';
import { VerifyCard } from './forms/verify-card.tsx';

// It knows every ending of an address, which a log-in has no use for.
const SignupForm = lazyPage(async () => (await import('./forms/signup-form.tsx')).SignupForm);

export interface AccountCardProps {
  /**
   * The card itself never asks for "verify" or "reset-password"; the parent has to set these two,
   * along with verifyUser or resetTokens.
   */
  view: AuthView['kind'] | 'verify';
  onNavigate: (view: AuthView['kind']) => void;
  /** After a successful log-in, sign-up or verification. */
  onAuth: (user: AccountUser) => void;
  /** For "reset-password". */
  resetTokens: ResetTokens | null;
  /** For "verify". */
  verifyUser: AccountUser | null;
  onLogout: () => void;
  /** Of the account whose session has ended by itself. */
  initialEmail: string;
  /**
   * Handed to the sign-up form, the one form here that opens legal texts.
   */
  onOpenLegal: (page: LegalDocumentId) => void;
}

/** The surface under every form of the account. */
export const AuthCard = ({ labelledBy, children }: { labelledBy?: string; children: ReactNode }) => (
  <section className={styles.card} aria-labelledby={labelledBy}>
    {children}
  </section>
);

/**
 * Shared as the starting value, so it must not be changed in place.
 */
const EMPTY_SIGNUP: SignupDraft = { email: '', password: '', confirmation: '', agreed: false };

/** The one form that is wanted now, and the ways from one to the next. */
export function AccountCard(props: AccountCardProps) {
  const { view, onNavigate, onAuth, resetTokens, verifyUser, onLogout, initialEmail, onOpenLegal } = props;
  const t = useT();
  // The prop is read on the first render only; a later change of it doesn't reach this state.
  const [email, setEmail] = useState(initialEmail);
  // Lives here because the sign-up form is unmounted when the tab changes, and its fields would be
  // lost with it.
  const [signup, setSignup] = useState(EMPTY_SIGNUP);
  // Also the key of the log-in form, so a change of notice mounts that form anew, and it starts
  // from the address held here.
  const [notice, setNotice] = useState<LoginNotice | null>(null);

  // Without a second argument the address stays as it is. Going to any view but the log-in clears
  // the notice, so it is gone after a detour through "Forgot password?".
  function go(target: AuthView['kind'], carried = email) {
    setEmail(carried);
    if (target !== 'login') setNotice(null);
    onNavigate(target);
  }

  if (view === 'login' || view === 'signup') {
    const tabs = [
      { id: 'login', label: t('Log in') },
      { id: 'signup', label: t('Create account') },
    ] as const;
    return (
      <AuthCard>
        <Tabs label={t('Account')} tabs={tabs} active={view} onChange={(tab) => tab !== view && go(tab)}>
          {view === 'login' ? (
            <div className={styles.login}>
              <FormHead title={t('Welcome back')}>{t('Log in to get back to your games.')}</FormHead>
              <LoginForm
                key={notice}
                onAuth={onAuth}
                onForgot={(typed) => go('forgot-password', typed)}
                initialEmail={email}
                notice={notice}
              />
            </div>
          ) : (
            <Suspense>
              <SignupForm
                draft={signup}
                onDraft={setSignup}
                onAuth={onAuth}
                onExists={(typed) => {
                  // The notice survives the next line because the target is 'login'. The typed
                  // address goes along, so the log-in form starts with both.
                  setNotice('exists');
                  go('login', typed);
                }}
                onOpenLegal={onOpenLegal}
              />
            </Suspense>
          )}
        </Tabs>
      </AuthCard>
    );
  }
  // A view whose tokens or user are missing leaves the card empty.
  return (
    <AuthCard>
      {view === 'forgot-password' && (
        <ForgotForm initialEmail={email} isMasked={initialEmail !== ''} onBack={() => go('login')} />
      )}
      {view === 'reset-password' && resetTokens && (
        <ResetForm
          accessToken={resetTokens.accessToken}
          refreshToken={resetTokens.refreshToken}
          onDone={() => go('login')}
          onRequestNewLink={() => go('forgot-password')}
        />
      )}
      {view === 'verify' && verifyUser && (
        <VerifyCard user={verifyUser} onVerified={onAuth} onLogout={onLogout} />
      )}
    </AuthCard>
  );
}
