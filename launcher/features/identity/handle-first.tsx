/*
 * Asks for a platform and a username in a welcome sheet. useHandleEntry holds the entry, its
 * validity, the saving state and the error; the component adds the wording for TikTok and decides
 * when a broken naming rule is shown. The save button is handed to the sheet apart from the form
 * and tied to it by id, so the button and Enter take the same submit path.
 */
import { useId, useState } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { TikTokGlyph } from '#launcher/kit/art/glyphs.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { link } from '#launcher/kit/icons/shapes.ts';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import { initialOf } from '#shared/text.ts';
import { withoutAtSign } from '../live/live-handle.ts';
import type { WelcomeStepView } from '../welcome/welcome-queue.ts';
import { WelcomeSheet } from '../welcome/welcome-sheet.tsx';
import styles from './handle-first.module.css';
import { LivePlatformPicker } from './platform-picker.tsx';
import { TwitchAuthPanel } from './twitch-auth-panel.tsx';
import { useHandleEntry } from './use-handle-entry.ts';

interface Props {
  /**
   * Only passed on to the sheet. The step isn't finished here, so the owner has to do that from
   * onSave or onLater.
   */
  queue: WelcomeStepView;
  /** May fail with a message. */
  onSave: (identity: LiveIdentity) => Promise<unknown>;
  /**
   * Called by the button and by Escape, and both are blocked while a save runs.
   */
  onLater: () => void;
  /** Another question follows. */
  continues?: boolean;
}

/** Asks for the username, without which nobody can go live. */
export function QuietHandleFirst({ queue, onSave, onLater, continues }: Props) {
  const t = useT();
  const formId = useId();
  // Used twice: as the ref of the text field and as the sheet's initial focus.
  const input = useFocusOnMount<HTMLInputElement>();
  // Set by the first blur anywhere in the form, since React's onBlur bubbles; leaving the platform
  // picker counts too. It isn't set back.
  const [isTouched, setTouched] = useState(false);
  const entry = useHandleEntry(onSave);
  const { text, handle, isValid, isSaving, error } = entry;
  // TikTok gets its own glyph, title, rule, label and sample; the other platforms share one
  // wording with their name put in.
  const isTikTok = entry.platform === 'tiktok';
  const platform = platformLabel(entry.platform);
  const rule = isTikTok ? t('2–24 letters, numbers, _ or . — no spaces') : t('No spaces in the username');
  // A name may be invalid just because it is unfinished, so the rule normally waits for the first
  // blur. A space inside the name shows it at once, as typing on can't mend that. The text is
  // trimmed first, so "late " isn't caught by the space test while "late n" is. An empty field
  // shows no rule. While the rule shows, it takes the place of an error from saving.
  const showsRule = handle !== '' && !isValid && (isTouched || /\s/.test(text.trim()));

  return (
    <WelcomeSheet
      queue={queue}
      lead={
        <span className={styles.glyph}>
          {isTikTok ? <TikTokGlyph /> : <Glyph drawing={link} size={24} />}
        </span>
      }
      title={
        isTikTok ? t("What's your TikTok username?") : t('Connect your {platform} account', { platform })
      }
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
          // Keeps the browser from sending the form itself and reloading the page.
          event.preventDefault();
          // Repeats the button's condition, so that a submit which doesn't come from the button
          // can't send an invalid name either.
          if (isValid) void entry.save();
        }}
      >
        <LivePlatformPicker value={entry.platform} onChange={entry.setPlatform} disabled={isSaving} />
        {entry.platform === 'twitch' && <TwitchAuthPanel />}
        <Field
          label={isTikTok ? t('Your TikTok username') : t('{platform} handle', { platform })}
          error={showsRule ? rule : (error ?? undefined)}
        >
          <TextInput
            ref={input}
            icon="@"
            clean={withoutAtSign}
            value={text}
            onChange={entry.type}
            placeholder={t('username')}
            autoComplete="off"
            // Disabled, it would lose the focus to nobody.
            readOnly={isSaving}
          />
        </Field>
        {isTikTok && (
          <div className={styles.sample}>
            <span aria-hidden>{initialOf(handle)}</span>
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
        )}
      </form>
    </WelcomeSheet>
  );
}
