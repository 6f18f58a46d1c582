/*
 * Requests a reset link and then swaps the form for a confirmation. Both views belong to one
 * component, so the address outlives the switch and "Use a different email" can return to the
 * form. An address that came in masked stays hidden and read-only until then. A failed request
 * leaves the form in place with a note and a retry.
 */
import { useState } from 'react';
import { forgotRequest } from '#launcher/data/account.ts';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { SubmitButton } from '#launcher/kit/submit-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import styles from './form-kit.module.css';
import { EmailInput, EntryField, EntryForm, FailureNote, FormHead, OutcomeHead } from './form-kit.tsx';
import { useRequest } from './use-request.ts';

interface Props {
  initialEmail: string;
  /** A captured screen must not show that address. */
  isMasked?: boolean;
  onBack: () => void;
}

/** Asks for a mail with the link to a new password. */
export function ForgotForm({ initialEmail, isMasked = false, onBack }: Props) {
  const t = useT();
  const [email, setEmail] = useState(initialEmail);
  const [isSent, setSent] = useState(false);
  // While this is true, the field shows the masked address and can't be edited. The real one stays
  // in "email", and that is what gets sent.
  const [isFixed, setFixed] = useState(isMasked);
  const shown = isFixed ? maskEmail(email) : email;
  const { pending, failure, send } = useRequest();
  // The field exists only before the link is sent; afterwards OutcomeHead takes the focus.
  const emailRef = useFocusOnMount<HTMLInputElement>(!isSent);
  const submit = () =>
    void send(async () => {
      // Comes before setSent so that a rejected request never reaches the confirmation.
      await forgotRequest(email.trim());
      setSent(true);
    });

  function changeEmail(): void {
    // A masked address is wiped before the mask comes off, or the next render would show it in
    // full. One that was visible anyway stays, ready to be corrected.
    if (isFixed) setEmail('');
    setFixed(false);
    setSent(false);
  }

  if (isSent) return <LinkSent email={shown} onBack={onBack} onOtherEmail={changeEmail} />;
  return (
    <EntryForm onSubmit={submit}>
      <Button
        look="ghost"
        size="small"
        className={styles.back}
        icon={<QsIcon name="left" />}
        onClick={onBack}
      >
        {t('Back to log in')}
      </Button>
      <FormHead title={t('Forgot your password?')}>{t('We’ll email you a link to set a new one.')}</FormHead>
      <fieldset disabled={pending}>
        <EntryField label={t('Email')}>
          <EmailInput value={shown} onChange={setEmail} readOnly={isFixed} ref={emailRef} />
        </EntryField>
      </fieldset>
      {failure && (
        <FailureNote failure={failure} onRetry={submit}>
          <FormNote title={t('Couldn’t send the link')}>{failure.message}</FormNote>
        </FailureNote>
      )}
      <SubmitButton pending={pending} idle={t('Send reset link')} busy={t('Sending…')} />
    </EntryForm>
  );
}

interface LinkSentProps {
  email: string;
  onBack: () => void;
  onOtherEmail: () => void;
}

/** Reads the same for every address: nobody learns here who has an account. */
function LinkSent({ email, onBack, onOtherEmail }: LinkSentProps) {
  const t = useT();
  // EntryForm gets no onSubmit and so renders a plain column instead of a form. That is why the
  // main button has the type "button" and acts through onClick.
  return (
    <EntryForm>
      <OutcomeHead icon="mail" title={t('Check your email')}>
        <p>
          {rich(t('If an account exists for {email}, we’ve sent it a link to set a new password.'), {
            email: <b>{email}</b>,
          })}
        </p>
        <p>{t('It can take a minute to arrive. Check your spam folder too.')}</p>
      </OutcomeHead>
      <SubmitButton
        type="button"
        pending={false}
        idle={t('Back to log in')}
        icon="left"
        iconFirst
        onClick={onBack}
      />
      <Button onClick={onOtherEmail}>{t('Use a different email')}</Button>
    </EntryForm>
  );
}
