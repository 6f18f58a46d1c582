/*
 * Shows the log-in form and, on submit, sends the log-in request and then reads the account afresh
 * before the owner hears of the user. The form has two modes: open, where the address can be
 * typed, and locked to one account, where it is shown masked and read-only. The pending state and
 * the failure come from useRequest, and LoginFailure turns a failure into a note, with the same
 * submit function as its retry. Focus depends on the mode too: an open form asks for it on mount,
 * a locked one waits until typing has paused.
 */
import type { RefObject } from 'react';
import { useEffect, useId, useState } from 'react';
import { loginRequest } from '#launcher/data/account.ts';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { PasswordInput } from '#launcher/kit/fields/password-input.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import { rich } from '#launcher/kit/rich-text.tsx';
import { SubmitButton } from '#launcher/kit/submit-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { AccountUser } from '#shared/account/account.ts';
import type { AuthFailure } from './auth-failure.ts';
import { waitLabel } from './auth-failure.ts';
import formStyles from './form-kit.module.css';
import { CapsLine, EmailInput, EntryField, EntryForm, FailureNote, ResetLinkButton } from './form-kit.tsx';
import { readFreshAccount } from './fresh-account.ts';
import styles from './login-form.module.css';
import { useRequest } from './use-request.ts';

/** "exists": a sign-up has just ended without a signed-in account. */
export type LoginNotice = 'exists';

/**
 * Without lockedEmail the form is open and initialEmail, if given, fills the address. With it,
 * lockedEmail.email wins over initialEmail. The notice gives way as soon as there is a failure to
 * show.
 */
interface Props {
  onAuth: (user: AccountUser) => void;
  onForgot: (email: string) => void;
  initialEmail?: string;
  notice?: LoginNotice | null;
  /** The only account that may come back here, and whether anything of theirs isn't saved yet. */
  lockedEmail?: { email: string; hasUnsaved: boolean; onNotYou: () => void };
}

/**
 * Length of the silence, in milliseconds, that counts as the end of typing. Keys at 0, 500 and
 * 1000 ms put the focus off until 1700 ms.
 */
const TYPING_PAUSE_MS = 700;

/** Focuses the element once nothing more is typed that was meant for the page before. */
function useFocusAfterTyping(ref: RefObject<HTMLElement | null>, isWanted: boolean): void {
  // The first wait starts the countdown even if no key is ever pressed, and each keydown starts it
  // over. When isWanted turns false or the form unmounts, the cleanup drops both timer and
  // listener, so no late focus can happen.
  useEffect(() => {
    if (!isWanted) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function wait(): void {
      clearTimeout(timer);
      timer = setTimeout(focus, TYPING_PAUSE_MS);
    }
    function stop(): void {
      clearTimeout(timer);
      // The capture flag has to match the one given to addEventListener, or the listener would
      // stay on the window.
      removeEventListener('keydown', wait, true);
    }
    function focus(): void {
      // Stopping first makes this a single move: later keys, now typed into the form, don't start
      // the countdown again.
      stop();
      const focused = focusedElement();
      // A negative tabIndex marks an element that the Tab key can't reach, such as a container
      // focused by script. Focus on anything else was probably chosen by the user, so it stays
      // where it is.
      if (!focused || focused.tabIndex < 0) focusOn(ref.current);
    }
    wait();
    addEventListener('keydown', wait, true);
    return stop;
  }, [ref, isWanted]);
}

export function LoginForm({ onAuth, onForgot, initialEmail = '', notice, lockedEmail }: Props) {
  const t = useT();
  // Holds the full address even when the field shows it masked, since this value is what gets
  // sent. The field is read-only in that mode, which keeps the masked text from being written back
  // here. The props only seed the state; a later change to them doesn't alter it.
  const [email, setEmail] = useState(lockedEmail?.email ?? initialEmail);
  const [password, setPassword] = useState('');
  // Starts on for a locked account and off otherwise; the user can switch it either way.
  const [rememberMe, setRememberMe] = useState(Boolean(lockedEmail));
  const [capsLock, setCapsLock] = useState(false);
  const { pending, failure, send } = useRequest();
  const isLocked = Boolean(lockedEmail);
  // At most one of the two mount hooks is asked to focus: the email field when the address is
  // empty, the password field when it is prefilled. A locked form uses neither and leaves it to
  // useFocusAfterTyping.
  const emailRef = useFocusOnMount<HTMLInputElement>(!isLocked && !initialEmail);
  const passwordRef = useFocusOnMount<HTMLInputElement>(!isLocked && Boolean(initialEmail));
  useFocusAfterTyping(passwordRef, isLocked);
  const capsId = useId();

  useEffect(() => {
    // Wrong credentials bring the user back to the password. Other kinds of failure leave the
    // focus alone, as typing the password again wouldn't help there.
    if (failure?.kind === 'cred') passwordRef.current?.focus();
  }, [failure, passwordRef]);

  // Passes on the real address, not the masked one, so that the reset form can start with it.
  const forgot = () => onForgot(email.trim());
  const submit = () =>
    void send(
      async () => {
        // Spaces around the address are dropped, but the password goes out exactly as typed,
        // because spaces may belong to it.
        const user = await loginRequest({ email: email.trim(), password, rememberMe });
        // A successful answer to the log-in isn't enough. If no account can be read afterwards,
        // the throw skips onAuth and the attempt ends as a failed request.
        if (!(await readFreshAccount())) throw new Error(t('Something went wrong'));
        // The account has already removed this form; its owner still has to hear of it.
        onAuth(user);
      },
      { leaves: true },
    );

  return (
    <EntryForm onSubmit={submit}>
      {notice === 'exists' && !failure && (
        <FormNote tone="info" title={t('We couldn’t sign you in yet.')}>
          {t(
            'If you already have an account with this email, log in with that password instead — or set a new one by email.',
          )}
        </FormNote>
      )}
      <fieldset disabled={pending}>
        <EntryField label={t('Email')}>
          <EmailInput
            value={lockedEmail ? maskEmail(email) : email}
            onChange={setEmail}
            readOnly={Boolean(lockedEmail)}
            ref={emailRef}
            trailing={
              lockedEmail && (
                <button type="button" className={styles.notYou} onClick={lockedEmail.onNotYou}>
                  {t('Not you?')}
                </button>
              )
            }
          />
        </EntryField>
        <EntryField
          label={t('Password')}
          side={
            <button type="button" onClick={forgot}>
              {t('Forgot password?')}
            </button>
          }
        >
          <PasswordInput
            value={password}
            onChange={setPassword}
            placeholder={t('Your password')}
            autoComplete="current-password"
            required
            invalid={failure?.kind === 'cred' || undefined}
            describedBy={capsLock ? capsId : undefined}
            onCapsLock={setCapsLock}
            ref={passwordRef}
          />
          {capsLock && <CapsLine id={capsId} />}
        </EntryField>
      </fieldset>
      {failure && <LoginFailure failure={failure} onRetry={submit} onForgot={forgot} />}
      <fieldset disabled={pending}>
        <Switch
          label={t('Keep me signed in')}
          detail={t('for 30 days on this PC')}
          tooltip={t('Off: you’ll be signed out after 24 hours.')}
          on={rememberMe}
          onChange={setRememberMe}
        />
      </fieldset>
      <SubmitButton pending={pending} idle={t('Log in')} busy={t('Logging in…')} />
      {lockedEmail && (
        <p className={formStyles.line}>
          <QsIcon name={lockedEmail.hasUnsaved ? 'clock' : 'check'} />
          {lockedEmail.hasUnsaved
            ? t('Keep Kelvori open: your unsaved changes wait.')
            : t('Your games and settings are saved to your account.')}
        </p>
      )}
    </EntryForm>
  );
}

interface LoginFailureProps {
  failure: AuthFailure;
  onRetry: () => void;
  onForgot: () => void;
}

function LoginFailure({ failure, onRetry, onForgot }: LoginFailureProps) {
  const t = useT();
  const reset = <ResetLinkButton onClick={onForgot} />;
  // Keyed by failure kind for FailureNote to pick from. All three are built on each render
  // whatever the kind, so waitLabel also runs for failures that have nothing to do with waiting.
  const notes = {
    cred: (
      <FormNote title={t('Invalid email or password.')} action={reset}>
        {t('Check both and try again, or set a new password by email.')}
      </FormNote>
    ),
    rate: (
      <FormNote tone="warn" icon="clock" title={t('Too many tries for now.')} action={reset}>
        {rich(
          t(
            'To keep your account safe, wait {time} before logging in again. You can reset your password meanwhile.',
          ),
          { time: <b>{waitLabel(failure.waitSeconds)}</b> },
        )}
      </FormNote>
    ),
    validation: (
      <FormNote title={t('Please enter a valid email and password.')}>
        {t('Use the email you signed up with and a password of 8 or more characters.')}
      </FormNote>
    ),
  };
  // The child is the general note for failures that none of the others cover, and it shows the
  // failure's own message.
  return (
    <FailureNote {...{ failure, onRetry, notes }}>
      <FormNote title={t('Couldn’t log you in')}>{failure.message}</FormNote>
    </FailureNote>
  );
}
