/*
 * Renders the consent row: a tick box, buttons that open the two legal texts, and a hint that
 * lasts until the box is ticked. The owner holds the tick and reports a submit without it through
 * isMissed, which turns the hint into an alert.
 */
import type { Ref } from 'react';
import { useId } from 'react';
import { Tick } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import { cx } from '#shared/cx.ts';
import styles from './terms-row.module.css';

interface Props {
  agreed: boolean;
  onChange: (agreed: boolean) => void;
  /** The form was sent without the tick. */
  isMissed: boolean;
  onOpenLegal: (page: LegalDocumentId) => void;
  ref: Ref<HTMLInputElement>;
}

export function TermsRow({ agreed, onChange, isMissed, onOpenLegal, ref }: Props) {
  const t = useT();
  const id = useId();
  // A tick outweighs isMissed, so the alert disappears with it even if the owner hasn't reset the
  // flag yet.
  const isCalledFor = isMissed && !agreed;
  // The buttons stand outside the label, so opening a document doesn't toggle the box. Hint and
  // aria-describedby depend on the same tick and go together.
  return (
    <div className={cx(styles.terms, isCalledFor && styles.missed)}>
      <Tick
        id={id}
        on={agreed}
        onChange={onChange}
        aria-describedby={agreed ? undefined : `${id}-hint`}
        aria-invalid={isCalledFor || undefined}
        ref={ref}
      />
      <p>
        <label htmlFor={id}>{t('I agree to the')}</label>{' '}
        <button type="button" onClick={() => onOpenLegal('terms')}>
          {t('Terms of Service')}
        </button>{' '}
        {t('and the')}{' '}
        <button type="button" onClick={() => onOpenLegal('privacy')}>
          {t('Privacy Policy')}
        </button>
      </p>
      {!agreed && (
        <small id={`${id}-hint`} role={isCalledFor ? 'alert' : undefined}>
          {isCalledFor
            ? t('Tick this box to create your account')
            : t('Last step: tick this box to continue')}
        </small>
      )}
    </div>
  );
}
