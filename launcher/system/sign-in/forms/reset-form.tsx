/*
 * Lets the user choose a new password and sends it along with the two tokens from the link. A
 * submit first checks the typed pair locally and only then makes the request; success swaps the
 * form for a confirmation that leads on through onDone. Local mistakes and failed requests share
 * one failure state and are told apart by type when rendering. ResetFailure decides which failures
 * call for a new link.
 */
import { useState } from 'react';
import { resetRequest } from '#launcher/data/account.ts';
import type { ResetTokens } from '#launcher/data/app-view.ts';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { SubmitButton } from '#launcher/kit/submit-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { AuthFailure } from './auth-failure.ts';
import styles from './form-kit.module.css';
import { EntryForm, FailureNote, FormHead, OutcomeHead } from './form-kit.tsx';
import type { PasswordMistake } from './new-password.tsx';
import { findPasswordMistake, NewPassword, PasswordMistakeNote } from './new-password.tsx';
import { useRequest } from './use-request.ts';

interface Props extends ResetTokens {
  onDone: () => void;
  onRequestNewLink: () => void;
}

/** Sets a new password with what the mailed link has brought along. */
export function ResetForm({ accessToken, refreshToken, onDone, onRequestNewLink }: Props) {
  const t = useT();
  // Kept apart from the tokens, so both passwords survive when the owner passes in those of a
  // newer link.
  const [typed, setTyped] = useState({ password: '', confirmation: '' });
  const [isDone, setDone] = useState(false);
  // The failure is either a PasswordMistake string, set here before sending, or an AuthFailure
  // object from the request. A new one replaces the old, so the two notes can't show together.
  const { pending, failure, setFailure, send } = useRequest<PasswordMistake>();
  const passwordRef = useFocusOnMount<HTMLInputElement>();

  function submit() {
    // Also reached through the retry in the failure note, which lies outside the disabled
    // fieldset, so a running request has to be checked for here.
    if (pending) return;
    const mistake = findPasswordMistake(typed);
    if (mistake) return setFailure(mistake);
    void send(async () => {
      await resetRequest({ accessToken, refreshToken, newPassword: typed.password });
      // Reached only if the request didn't throw; after a failure the form stays, with everything
      // typed still in it.
      setDone(true);
    });
  }

  // Comes after all the hooks, since React needs them to run in the same order on each render. The
  // button here is no submit button, as this form has nothing left to send.
  if (isDone)
    return (
      <EntryForm>
        <OutcomeHead icon="check" title={t('Password updated')}>
          <p>{t('You can now log in with your new password.')}</p>
        </OutcomeHead>
        <SubmitButton type="button" pending={false} idle={t('Go to log in')} onClick={onDone} />
      </EntryForm>
    );
  const mistake = typeof failure === 'string' ? failure : null;
  return (
    <EntryForm onSubmit={submit}>
      <p className={styles.line}>
        <QsIcon name="shield" />
        {t('Opened from your email link')}
      </p>
      <FormHead title={t('Set a new password')}>{t('Choose one you haven’t used here before.')}</FormHead>
      <fieldset disabled={pending}>
        <NewPassword
          label={t('New password')}
          labelAgain={t('New password again')}
          value={typed}
          onChange={setTyped}
          mistake={mistake}
          ref={passwordRef}
        />
      </fieldset>
      {mistake && <PasswordMistakeNote mistake={mistake} />}
      {failure && typeof failure === 'object' && (
        <ResetFailure failure={failure} onRetry={submit} onRequestNewLink={onRequestNewLink} />
      )}
      <SubmitButton pending={pending} idle={t('Set new password')} busy={t('Resetting…')} />
    </EntryForm>
  );
}

interface ResetFailureProps {
  failure: AuthFailure;
  onRetry: () => void;
  onRequestNewLink: () => void;
}

/**
 * Only a validation failure gets a note of its own, with the service's message, because it
 * concerns the password and not the link. Failures that FailureNote has no other note for end in
 * the child, the one place that offers a new link.
 */
function ResetFailure({ failure, onRetry, onRequestNewLink }: ResetFailureProps) {
  const t = useT();
  const action = (
    <Button size="small" icon={<QsIcon name="mail" />} onClick={onRequestNewLink}>
      {t('Send a new link')}
    </Button>
  );
  return (
    <FailureNote {...{ failure, onRetry }} notes={{ validation: <FormNote title={failure.message} /> }}>
      <FormNote title={t('That link didn’t work')} action={action}>
        {t('Reset links work once and expire after a while. Ask for a new one and use the newest email.')}
      </FormNote>
    </FailureNote>
  );
}
