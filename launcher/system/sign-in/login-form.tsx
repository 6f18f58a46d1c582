import { useQueryClient } from '@tanstack/react-query';
import type { FormEvent } from 'react';
import { useId, useState } from 'react';
import type { AccountUser } from '#shared/account.ts';
import { loginRequest } from '../../data/account.ts';
import { authKeys } from '../../data/query-client.ts';
import { Field } from '../../kit/fields/field.tsx';
import { PasswordInput } from '../../kit/fields/password-input.tsx';
import { Switch } from '../../kit/fields/switch.tsx';
import { TextInput } from '../../kit/fields/text-input.tsx';
import { FormNote } from '../../kit/form-note.tsx';
import { QsIcon } from '../../kit/icons/screen-icons.tsx';
import { rich } from '../../kit/rich-text.tsx';
import { SubmitButton } from '../../kit/submit-button.tsx';
import { useT } from '../../kit/text.ts';
import { useFocusOnMount } from '../../kit/use-focus-on-mount.ts';
import type { AuthFailure } from './auth-failure.ts';
import { toAuthFailure, waitLabel } from './auth-failure.ts';
import { CapsLine, HelpRow, ResetLinkButton, TransportNote } from './form-kit.tsx';
import styles from './login-form.module.css';

interface Props {
  onAuth: (user: AccountUser) => void;
  /** Absent while there is no way to a new password. */
  onForgot?: (email: string) => void;
  initialEmail?: string;
  /** "exists": a sign-up has just ended without a signed-in account. */
  notice?: 'exists';
  lockedEmail?: { email: string; onNotYou: () => void };
}

export function LoginForm({ onAuth, onForgot, initialEmail = '', notice, lockedEmail }: Props) {
  const t = useT();
  const queryClient = useQueryClient();
  const [email, setEmail] = useState(lockedEmail?.email ?? initialEmail);
  const [password, setPassword] = useState('');
  const [rememberMe, setRememberMe] = useState(Boolean(lockedEmail));
  const [capsLock, setCapsLock] = useState(false);
  const [pending, setPending] = useState(false);
  const [failure, setFailure] = useState<AuthFailure | null>(null);
  const startsWithPassword = Boolean(lockedEmail || initialEmail);
  const emailRef = useFocusOnMount<HTMLInputElement>(!startsWithPassword);
  const passwordRef = useFocusOnMount<HTMLInputElement>(startsWithPassword);
  const id = useId();
  const forgot = onForgot && (() => onForgot(email.trim()));

  async function submit() {
    if (pending) return;
    setFailure(null);
    setPending(true);
    try {
      const user = await loginRequest({ email: email.trim(), password, rememberMe });
      await queryClient.invalidateQueries({ queryKey: authKeys.me }, { throwOnError: true });
      // Stays pending: this form gives way to whatever the account calls for.
      onAuth(user);
    } catch (error) {
      setFailure(toAuthFailure(error));
      setPending(false);
    }
  }

  return (
    <form
      className={styles.form}
      onSubmit={(event: FormEvent) => {
        event.preventDefault();
        void submit();
      }}
    >
      {notice === 'exists' && !failure && (
        <FormNote tone="info" title={t('We couldn’t sign you in yet.')}>
          {t(
            'If you already have an account with this email, log in with that password instead — or set a new one by email.',
          )}
        </FormNote>
      )}
      <fieldset disabled={pending}>
        <Field label={t('Email')}>
          <TextInput
            icon={<QsIcon name="mail" />}
            type="email"
            value={email}
            onChange={setEmail}
            placeholder="you@example.com"
            autoComplete="email"
            required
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
        </Field>
        <Field
          label={t('Password')}
          side={
            forgot && (
              <button type="button" onClick={forgot}>
                {t('Forgot password?')}
              </button>
            )
          }
        >
          <PasswordInput
            value={password}
            onChange={setPassword}
            placeholder={t('Your password')}
            autoComplete="current-password"
            required
            invalid={failure?.kind === 'cred'}
            describedBy={capsLock ? `${id}-caps` : undefined}
            onCapsLock={setCapsLock}
            ref={passwordRef}
          />
          {capsLock && <CapsLine id={`${id}-caps`} />}
        </Field>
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
        <p className={styles.saved}>
          <QsIcon name="check" />
          {t('Your games and settings are saved to your account.')}
        </p>
      )}
      <HelpRow />
    </form>
  );
}

interface LoginFailureProps {
  failure: AuthFailure;
  onRetry: () => void;
  onForgot?: () => void;
}

function LoginFailure({ failure, onRetry, onForgot }: LoginFailureProps) {
  const t = useT();
  const reset = onForgot && <ResetLinkButton onClick={onForgot} />;
  switch (failure.kind) {
    case 'cred':
      return (
        <FormNote title={t('Invalid email or password.')} action={reset}>
          {t('Check both and try again, or set a new password by email.')}
        </FormNote>
      );
    case 'rate':
      return (
        <FormNote tone="warn" icon="clock" title={t('Too many tries for now.')} action={reset}>
          {rich(
            t(
              'To keep your account safe, wait {time} before logging in again. You can reset your password meanwhile.',
            ),
            { time: <b>{waitLabel(failure.waitSeconds)}</b> },
          )}
        </FormNote>
      );
    case 'offline':
    case 'server':
      return <TransportNote kind={failure.kind} onRetry={onRetry} />;
    case 'validation':
      return (
        <FormNote title={t('Please enter a valid email and password.')}>
          {t('Use the email you signed up with and a password of 8 or more characters.')}
        </FormNote>
      );
    default:
      return <FormNote title={t('Couldn’t log you in')}>{failure.message}</FormNote>;
  }
}
