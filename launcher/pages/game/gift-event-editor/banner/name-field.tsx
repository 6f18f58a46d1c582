/*
 * Shows the input for a banner name together with a hint that follows the load status, the default
 * label and the typed text. The component holds no state: typing and the Reset button both report
 * through `onName`, and the text comes back as `name`. One maximum length feeds both the input and
 * its counter, so the two can't disagree.
 */
import type { Ref } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import { BANNER_TEXT_OVERRIDE_MAX_LENGTH } from '#shared/banner/banner-overlay.ts';
import { Note } from '../pane.tsx';
import styles from './banner-rail.module.css';
import type { BannerValues } from './use-banner-values.ts';

interface Props {
  ref: Ref<HTMLInputElement>;
  name: string;
  status: BannerValues['status'];
  defaultLabel: string | null;
  isKeyboard: boolean;
  /** Where the card stands on the banner. */
  place: string | null;
  /**
   * An empty string means no error, and the alert isn't rendered.
   */
  error: string;
  onName: (name: string) => void;
}

export function NameField({ ref, name, status, defaultLabel, isKeyboard, place, error, onName }: Props) {
  const t = useT();
  // Locks the input and Reset both while loading and when unavailable.
  const disabled = status !== 'ready';
  function help() {
    if (status === 'unavailable') return t('The gift event still saves.');
    // Without a default label there is nothing to quote, so this must come before the hints that
    // insert it.
    if (!defaultLabel)
      return isKeyboard
        ? t('Set the keys first. Empty shows the keys.')
        : t("Pick an event first. Empty shows the event's own name.");
    // A name of spaces counts as empty, as it does for the preview's label.
    if (!name.trim()) return t('Empty shows “{name}”.', { name: defaultLabel });
    return (
      <>
        {t('Instead of “{name}”', { name: defaultLabel })} ·{' '}
        <Button look="link" disabled={disabled} onClick={() => onName('')}>
          {t('Reset')}
        </Button>
      </>
    );
  }
  return (
    <>
      <Field
        label={t('Name on banner')}
        side={place && <span className={styles.place}>{place}</span>}
        hint={help()}
      >
        <TextInput
          ref={ref}
          value={name}
          onChange={onName}
          maxLength={BANNER_TEXT_OVERRIDE_MAX_LENGTH}
          placeholder={defaultLabel ?? t('Event name')}
          suffix={`${name.length}/${BANNER_TEXT_OVERRIDE_MAX_LENGTH}`}
          disabled={disabled}
          autoComplete="off"
        />
      </Field>
      {error && (
        <Note ref={reveal} role="alert">
          {error}
        </Note>
      )}
    </>
  );
}
