/*
 * Creates an account from a draft that the owner keeps. A submit passes three gates in order, a
 * doubtful email address, the terms and the password pair, and stops at the first that fails.
 * After the request the account is read afresh: if there is one the owner gets onAuth, otherwise
 * onExists with the address. Password mistakes and failed requests share one failure state, whose
 * note takes the place of the heading.
 */
import type { Dispatch, SetStateAction } from 'react';
import { useEffect, useId, useRef, useState } from 'react';
import { signupRequest } from '#launcher/data/account.ts';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { SubmitButton } from '#launcher/kit/submit-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { AccountUser } from '#shared/account/account.ts';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import type { AuthFailure } from './auth-failure.ts';
import { waitLabel } from './auth-failure.ts';
import { EmailHint, useEmailDoubt } from './email-hint.tsx';
import styles from './form-kit.module.css';
import { EmailInput, EntryField, EntryForm, FailureNote, FormHead } from './form-kit.tsx';
import { readFreshAccount } from './fresh-account.ts';
import type { PasswordMistake, TypedTwice } from './new-password.tsx';
import { findPasswordMistake, NewPassword, PasswordMistakeNote } from './new-password.tsx';
import { TermsRow } from './terms-row.tsx';
import { useRequest } from './use-request.ts';

export interface SignupDraft extends TypedTwice {
  email: string;
  agreed: boolean;
}

interface Props {
  /** Kept by the owner, so that a look at the log-in loses nothing. */
  draft: SignupDraft;
  /**
   * Takes an updater function as well as a value, which the form needs for merging changes into
   * the latest draft.
   */
  onDraft: Dispatch<SetStateAction<SignupDraft>>;
  onAuth: (user: AccountUser) => void;
  /** No session came of it, as when the address already has an account. */
  onExists: (email: string) => void;
  onOpenLegal: (page: LegalDocumentId) => void;
}

export function SignupForm({ draft, onDraft, onAuth, onExists, onOpenLegal }: Props) {
  const t = useT();
  // What remains in typed is the password and its confirmation, just the pair that
  // findPasswordMistake and NewPassword work with.
  const { email, agreed, ...typed } = draft;
  // Merges into the draft as it is when the update runs, so two changes in a row don't undo each
  // other. NewPassword can use it directly: its pair overwrites the two passwords and leaves the
  // address and the tick alone.
  const change = (next: Partial<SignupDraft>) => onDraft((present) => ({ ...present, ...next }));
  const [termsMissed, setTermsMissed] = useState(false);
  // Turns true when the email field is first left or the form is sent, and stays so. Until then
  // nobody is corrected halfway through an address; afterwards the hint follows the typing.
  const [showsDoubt, setShowsDoubt] = useState(false);
  const doubt = useEmailDoubt(email);
  const { pending, failure, setFailure, send } = useRequest<PasswordMistake>();
  const emailRef = useFocusOnMount<HTMLInputElement>();
  const termsRef = useRef<HTMLInputElement>(null);
  const noteRef = useRef<HTMLDivElement>(null);
  const hintId = useId();

  // The form is sent from its lower end, which may be far below.
  useEffect(() => {
    // The note is mounted in the same render that brings the failure, so its ref is set by the
    // time the effect runs. With 'nearest', a note already in view causes no scrolling.
    if (failure) noteRef.current?.scrollIntoView({ block: 'nearest' });
  }, [failure]);

  function submit() {
    if (pending) return;
    // Clears the last failure before the checks, as the early returns below would otherwise leave
    // an outdated note standing.
    setFailure(null);
    setShowsDoubt(true);
    // The hint must already be switched on at this point, or the focus would jump to the field
    // without a visible reason.
    if (doubt.isInDoubt) return emailRef.current?.focus();
    if (!agreed) {
      setTermsMissed(true);
      return termsRef.current?.focus();
    }
    const mistake = findPasswordMistake(typed);
    if (mistake) return setFailure(mistake);
    // Trimmed once, so the request and onExists get the same address.
    const address = email.trim();
    void send(
      async () => {
        const user = await signupRequest({ email: address, password: typed.password });
        // Unlike the log-in form, which treats a missing account as an error, a sign-up without
        // one leads on to the log-in.
        if (await readFreshAccount()) onAuth(user);
        else onExists(address);
      },
      { leaves: true },
    );
  }

  const mistake = typeof failure === 'string' ? failure : null;
  return (
    <EntryForm onSubmit={submit}>
      {!failure && <FormHead title={t('Create your account')}>{t('Just an email and a password.')}</FormHead>}
      {failure && (
        <div ref={noteRef} className={styles.notes}>
          {typeof failure === 'string' ? (
            <PasswordMistakeNote mistake={failure} />
          ) : (
            <SignupFailure failure={failure} onRetry={submit} />
          )}
        </div>
      )}
      <fieldset disabled={pending}>
        <EntryField label={t('Email')}>
          <EmailInput
            value={email}
            onChange={(next) => change({ email: next })}
            onBlur={() => setShowsDoubt(true)}
            invalid={(showsDoubt && doubt.isWrong) || undefined}
            describedBy={showsDoubt && doubt.isInDoubt ? hintId : undefined}
            ref={emailRef}
          />
          {showsDoubt && doubt.isInDoubt && (
            <div id={hintId}>
              <EmailHint
                suggestion={doubt.suggestion}
                unknownEnding={doubt.unknownEnding}
                onKeep={() => {
                  // Settles the doubt without sending anything. The hint and its buttons then go
                  // away, so focus is handed to the field first.
                  doubt.keep();
                  focusOn(emailRef.current);
                }}
                onUse={(meant) => {
                  change({ email: meant });
                  focusOn(emailRef.current);
                }}
              />
            </div>
          )}
        </EntryField>
        <NewPassword
          label={t('Password')}
          labelAgain={t('Password again')}
          value={typed}
          onChange={change}
          mistake={mistake}
        />
        <TermsRow
          agreed={agreed}
          onChange={(next) => {
            change({ agreed: next });
            // Ticking the box ends the reminder for good: if the tick is taken out again, it
            // returns only with the next submit.
            if (next) setTermsMissed(false);
          }}
          isMissed={termsMissed}
          onOpenLegal={onOpenLegal}
          ref={termsRef}
        />
      </fieldset>
      <SubmitButton pending={pending} idle={t('Create my account')} busy={t('Creating account…')} />
    </EntryForm>
  );
}

/**
 * Gives rate limits and rejected input their own wording. Other failures that FailureNote doesn't
 * cover itself fall back to the child with the failure's message.
 */
function SignupFailure({ failure, onRetry }: { failure: AuthFailure; onRetry: () => void }) {
  const t = useT();
  const notes = {
    rate: (
      <FormNote tone="warn" icon="clock" title={t('Too many sign-ups from this network.')}>
        {t('Try again in {time}.', { time: waitLabel(failure.waitSeconds) })}
      </FormNote>
    ),
    validation: (
      <FormNote title={t('Check your email and password.')}>
        {t('Use a real email address and a password of 8 or more characters.')}
      </FormNote>
    ),
  };
  return (
    <FailureNote {...{ failure, onRetry, notes }}>
      <FormNote title={t('Couldn’t create your account')}>{failure.message}</FormNote>
    </FailureNote>
  );
}
