import type { Params, TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** Not yet translated: the language may change while it shows. */
export interface Lack {
  text: TextKey;
  params?: Params;
}

/** Why the browser holds a field of an account form invalid. They have emails and passwords only. */
export function whatIsLacking({ type, validity, minLength }: HTMLInputElement): Lack {
  if (type === 'email') return { text: textKey('Enter a valid email address.') };
  return validity.tooShort
    ? { text: textKey('Use at least {count} characters.'), params: { count: minLength } }
    : { text: textKey('Enter your password.') };
}
