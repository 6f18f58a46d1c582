import { t } from '#launcher/kit/text.ts';

/** Why the browser holds a field of an account form invalid. They have emails and passwords only. */
export function whatIsLacking({ type, validity, minLength }: HTMLInputElement): string {
  if (type === 'email') return t('Enter a valid email address.');
  return validity.tooShort
    ? t('Use at least {count} characters.', { count: minLength })
    : t('Enter your password.');
}
