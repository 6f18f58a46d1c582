/*
 * Provides the pair of fields for choosing a new password, together with the rules for it. The
 * owner keeps both typed values and passes them in; NewPassword reports changes and shows a live
 * checklist while the user types. On submit the owner calls findPasswordMistake, hands the result
 * back as the mistake that marks a field, and can explain it with PasswordMistakeNote.
 */
import type { Ref } from 'react';
import { useId, useState } from 'react';
import { PasswordInput } from '#launcher/kit/fields/password-input.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './form-kit.module.css';
import { CapsLine, EntryField } from './form-kit.tsx';

/**
 * Shared by the check on submit, the live list and the inputs' minLength. The translated texts
 * spell out the 8 themselves, so they have to change along with it.
 */
const MIN_LENGTH = 8;

export type PasswordMistake = 'short' | 'mismatch';
export interface TypedTwice {
  password: string;
  confirmation: string;
}

/**
 * Length is judged first, so "abc" with "abd" is 'short' and not 'mismatch', and two empty fields
 * are 'short' as well. Null means that the pair can be sent.
 */
export function findPasswordMistake({ password, confirmation }: TypedTwice): PasswordMistake | null {
  if (password.length < MIN_LENGTH) return 'short';
  return password === confirmation ? null : 'mismatch';
}

export function PasswordMistakeNote({ mistake }: { mistake: PasswordMistake }) {
  const t = useT();
  return (
    <FormNote
      title={
        mistake === 'short' ? t('Password must be at least 8 characters.') : t('Passwords do not match.')
      }
    />
  );
}

interface PasswordChecksProps extends TypedTwice {
  id?: string;
}

function PasswordChecks({ id, password, confirmation }: PasswordChecksProps) {
  const t = useT();
  const check = (met: boolean, text: string) => (
    <li className={cx(met && styles.met)}>
      <QsIcon name={met ? 'check' : 'x'} />
      {text}
    </li>
  );
  // The second row waits for a confirmation, as it would otherwise report a mismatch before the
  // user has got that far.
  return (
    <ul id={id} className={styles.checks} aria-live="polite">
      {check(password.length >= MIN_LENGTH, t('8 or more characters'))}
      {confirmation && check(password === confirmation, t('Both passwords match'))}
    </ul>
  );
}

interface NewPasswordProps {
  value: TypedTwice;
  onChange: (value: TypedTwice) => void;
  label: string;
  labelAgain: string;
  mistake: PasswordMistake | null;
  ref?: Ref<HTMLInputElement>;
}

/** A password that nobody has seen yet is typed twice. */
export function NewPassword({ value, onChange, label, labelAgain, mistake, ref }: NewPasswordProps) {
  const t = useT();
  const checksId = useId();
  const [capsLock, setCapsLock] = useState(false);
  // Governs both the checklist and the describedBy that points to it, so the field never refers to
  // a list that isn't rendered.
  const isTyped = Boolean(value.password || value.confirmation);
  // Both inputs report to the same Caps Lock state, so a single warning below the second field
  // serves the two of them.
  const input = {
    autoComplete: 'new-password',
    required: true,
    minLength: MIN_LENGTH,
    onCapsLock: setCapsLock,
  };
  return (
    <>
      <EntryField label={label}>
        <PasswordInput
          {...input}
          value={value.password}
          onChange={(password) => onChange({ ...value, password })}
          placeholder={t('8 or more characters')}
          invalid={mistake === 'short' || undefined}
          ref={ref}
        />
      </EntryField>
      <EntryField label={labelAgain}>
        <PasswordInput
          {...input}
          value={value.confirmation}
          onChange={(confirmation) => onChange({ ...value, confirmation })}
          placeholder={t('Type it once more')}
          invalid={mistake === 'mismatch' || undefined}
          describedBy={isTyped ? checksId : undefined}
        />
        {capsLock && <CapsLine />}
        {isTyped && <PasswordChecks id={checksId} {...value} />}
      </EntryField>
    </>
  );
}
