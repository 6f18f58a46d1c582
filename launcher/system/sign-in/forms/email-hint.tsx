/*
 * Warns about an e-mail address that looks mistyped, and lets the streamer take the correction or
 * insist. The hook works out the doubt from the address on each render; its one piece of state is
 * the address that was kept. The form passes the result to the hint, whose buttons report back
 * through onUse and onKeep.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { EmailSuggestion } from '../email/email-domain.ts';
import { suggestEmailDomain, unknownEmailTld } from '../email/email-domain.ts';
import { readableEnding } from '../email/readable-ending.ts';
import styles from './form-kit.module.css';

/** What speaks against an address: another one that was probably meant, or an ending that doesn't exist. */
export function useEmailDoubt(email: string) {
  const address = email.trim();
  // Holds the address itself, not a flag: any edit brings the doubts back, and retyping the kept
  // address silences them again.
  const [kept, setKept] = useState<string | null>(null);
  const isKept = kept === address;
  const found = suggestEmailDomain(address);
  // A certain suggestion outlasts "keep": "gmial.com" goes on being reported, while a mere near
  // miss such as "gmaul.com" can be dismissed.
  const suggestion = found?.certain || !isKept ? found : null;
  // The list of endings is as old as this build, so the streamer may know better.
  const unknownEnding = suggestion || isKept ? null : unknownEmailTld(address);
  return {
    suggestion,
    unknownEnding,
    /** There is hardly such an address. */
    isWrong: Boolean(suggestion?.certain) || unknownEnding !== null,
    isInDoubt: suggestion !== null || unknownEnding !== null,
    keep: () => setKept(address),
  };
}

interface Props {
  suggestion: EmailSuggestion | null;
  unknownEnding: string | null;
  onUse: (email: string) => void;
  onKeep: () => void;
}

export function EmailHint({ suggestion, unknownEnding, onUse, onKeep }: Props) {
  const t = useT();
  const why = t('Receipts and password resets go to this address, so check it’s right.');
  // Compared with null because the ending may be an empty string, as in "mira@mail.", and that
  // must be reported as well.
  if (unknownEnding !== null)
    return (
      <FormNote
        icon="mail"
        title={t('“.{ending}” isn’t a real email ending.', { ending: readableEnding(unknownEnding) })}
        action={
          <Button size="small" onClick={onKeep}>
            {t('Keep mine')}
          </Button>
        }
      >
        {why}
      </FormNote>
    );
  if (!suggestion) return null;
  const actions = (
    <div className={styles.actions}>
      <Button size="small" icon={<QsIcon name="check" />} onClick={() => onUse(suggestion.email)}>
        {t('Use that')}
      </Button>
      {!suggestion.certain && (
        <Button size="small" look="ghost" onClick={onKeep}>
          {t('Keep mine')}
        </Button>
      )}
    </div>
  );
  return (
    <FormNote
      tone="warn"
      icon="mail"
      title={t('Did you mean {email}?', { email: suggestion.email })}
      action={actions}
    >
      {why}
    </FormNote>
  );
}
