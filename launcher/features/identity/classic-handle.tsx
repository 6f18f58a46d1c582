/*
 * Asks for a live handle in the classic modal, with a platform picker above the text field.
 * useHandleEntry holds the platform, the text, the saving state and the error, and the form shows
 * them and calls its save on submit. Closing the modal and choosing to set up later both end in
 * onSkip.
 */
import { platformLabel } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { ClassicModal } from '#launcher/kit/sheet/modal.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import styles from './classic.module.css';
import { LivePlatformPicker } from './platform-picker.tsx';
import { TwitchAuthPanel } from './twitch-auth-panel.tsx';
import { useHandleEntry } from './use-handle-entry.ts';

interface Props {
  onSave: (identity: LiveIdentity) => Promise<unknown>;
  onSkip: () => void;
}

export function ClassicLiveHandleModal({ onSave, onSkip }: Props) {
  const t = useT();
  const entry = useHandleEntry(onSave);
  // Follows the picker, so the title, the text and the field label change as soon as another
  // platform is picked.
  const platform = platformLabel(entry.platform);
  return (
    <ClassicModal title={t('Connect your {platform} account', { platform })} onClose={onSkip}>
      <form
        className={styles.form}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page.
          event.preventDefault();
          // Enter in the field leads here as well as the button. Browsers block that too while the
          // submit button is disabled, so an empty handle or a second save during the first
          // doesn't start.
          void entry.save();
        }}
      >
        <p>
          {t(
            'Enter your {platform} handle so viewers can interact during your stream. You can always change this later in Settings.',
            { platform },
          )}
        </p>
        <LivePlatformPicker value={entry.platform} onChange={entry.setPlatform} disabled={entry.isSaving} />
        {entry.platform === 'twitch' && <TwitchAuthPanel />}
        <Field label={t('{platform} handle', { platform })} error={entry.error ?? undefined}>
          <TextInput value={entry.text} onChange={entry.type} placeholder={t('@handle')} />
        </Field>
        <div className={styles.buttons}>
          <Button onClick={onSkip}>{t('Set up later')}</Button>
          <Button look="primary" type="submit" disabled={entry.isSaving || !entry.handle}>
            {entry.isSaving ? t('Saving...') : t('Save')}
          </Button>
        </div>
      </form>
    </ClassicModal>
  );
}
