import { useId, useState } from 'react';
import { TikTokGlyph } from '#launcher/kit/art/glyphs.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import { cleanHandle, isValidHandle } from '../live/live-handle.ts';
import type { WelcomeStepView } from '../welcome/welcome-queue.ts';
import { WelcomeSheet } from '../welcome/welcome-sheet.tsx';
import styles from './handle-first.module.css';

interface Props {
  queue: WelcomeStepView;
  /** May fail with a message. */
  onSave: (identity: LiveIdentity) => Promise<unknown>;
  onLater: () => void;
  /** Another question follows. */
  continues?: boolean;
}

/** Asks for the username, without which nobody can go live. */
export function QuietHandleFirst({ queue, onSave, onLater, continues }: Props) {
  const t = useT();
  const formId = useId();
  const input = useFocusOnMount<HTMLInputElement>();
  const [text, setText] = useState('');
  const [isTouched, setTouched] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const handle = cleanHandle(text);
  const isValid = isValidHandle('tiktok', text);
  const showsRule = handle !== '' && !isValid && (isTouched || /\s/.test(text.trim()));

  async function save() {
    if (!isValid || isSaving) return;
    setError(null);
    setSaving(true);
    try {
      await onSave({ platform: 'tiktok', handle });
    } catch (failure) {
      setError((failure instanceof Error && failure.message) || t('Failed to set handle'));
      setSaving(false);
    }
  }

  return (
    <WelcomeSheet
      queue={queue}
      lead={
        <span className={styles.glyph}>
          <TikTokGlyph />
        </span>
      }
      title={t("What's your TikTok username?")}
      lede={t(
        'Gifts sent on that account set off your events. You can change it any time from your name in the top bar.',
      )}
      onEscape={isSaving ? undefined : onLater}
      initialFocus={input}
      buttons={
        <>
          <Button disabled={isSaving} onClick={onLater}>
            {t('Set up later')}
          </Button>
          <Button look="primary" type="submit" form={formId} busy={isSaving} disabled={!isValid}>
            {isSaving ? t('Saving...') : continues ? t('Continue') : t('Save')}
            {continues && !isSaving && <PopIcon name="arrow" />}
          </Button>
        </>
      }
    >
      <form
        id={formId}
        className={styles.form}
        onBlur={() => setTouched(true)}
        onSubmit={(event) => {
          event.preventDefault();
          void save();
        }}
      >
        <Field
          label={t('Your TikTok username')}
          error={showsRule ? t('2–24 letters, numbers, _ or . — no spaces') : (error ?? undefined)}
        >
          <TextInput
            ref={input}
            icon="@"
            value={text}
            onChange={(typed) => {
              setText(typed);
              setError(null);
            }}
            placeholder={t('username')}
            autoComplete="off"
            // Disabled, it would lose the focus to nobody.
            readOnly={isSaving}
          />
        </Field>
        <div className={styles.sample}>
          <span aria-hidden>{[...handle][0]?.toUpperCase() ?? '?'}</span>
          <p>
            <b>{t('Your name')}</b>
            <small className="ellipsis">@{handle || t('username')}</small>
          </p>
          <p>
            {t(
              "Use your @username, not your display name. It's the part after the @ on your TikTok profile.",
            )}
          </p>
        </div>
      </form>
    </WelcomeSheet>
  );
}
