/*
 * Edits one platform username. The typed text is the main state; the cleaned name, its validity,
 * the message shown and whether Save is enabled are worked out from it on each render. A submit
 * sends the cleaned name through onSave, and the name counts as current once the handle prop
 * matches it. A failure appears in the field while the form is mounted and as a notification after
 * that.
 */
import { useState } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { cleanHandle, isValidHandle, withoutAtSign } from '../live/live-handle.ts';
import styles from './handle-form.module.css';

interface Props {
  platform: LivePlatform;
  handle: string | null;
  /** A session runs under the present name. */
  locked: boolean;
  /**
   * The resolved value is ignored. A rejection is what the form treats as a failed save.
   */
  onSave: (identity: { platform: LivePlatform; handle: string }) => Promise<unknown>;
  onDone?: (handle: string) => void;
  onCancel: () => void;
  onOpenSettings?: () => void;
  initialText?: string;
  /** A change of letter case alone can be saved. */
  matchCase?: boolean;
  savingLabel?: string;
}

/** The name under which the streamer goes live. */
export function HandleForm(props: Props) {
  const { platform, handle, locked, onSave, onDone, onCancel, onOpenSettings } = props;
  const t = useT();
  // Read on the first render only, with initialText before the stored handle. A later change of
  // the handle prop doesn't overwrite what is being typed.
  const [text, setText] = useState(props.initialText ?? handle ?? '');
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isMounted = useIsMounted();

  const typed = cleanHandle(text);
  // With 'Mira' stored and 'mira' typed, the names are the same by default and Save stays
  // disabled; with matchCase they differ and can be saved. A null handle equals no typed text in
  // either branch.
  const isSame = props.matchCase ? typed === handle : typed.toLowerCase() === handle?.toLowerCase();
  // An empty field never counts as the current name, even if the stored handle were an empty
  // string.
  const isCurrent = typed !== '' && isSame;
  // Validity is judged on the raw text, while the comparison and the save use the cleaned name.
  const isValid = isValidHandle(platform, text);
  const rule =
    platform === 'tiktok' ? t('2–24 letters, numbers, _ or . — no spaces') : t('No spaces in the username');
  // Stored after all when it becomes the current name: only the answer was lost.
  const problem = (isCurrent ? null : error) ?? (typed && !isValid ? rule : null);
  // Drives both the Save button and the guard in save(), so the two can't disagree about when a
  // save may start.
  const canSave = !locked && !isSaving && isValid && !isCurrent;
  const label = platformLabel(platform);

  async function save() {
    if (!canSave) return;
    setError(null);
    // Turns canSave off from the next render on, which makes the field read-only and stops a
    // second submit.
    setSaving(true);
    try {
      await onSave({ platform, handle: typed });
      // Saving isn't switched off after a success, so the form stays busy until its owner closes
      // it or mounts it anew. An exception thrown by onDone lands in the same catch as a failed
      // save.
      onDone?.(typed);
    } catch (failure) {
      // A popover closes at a press beside it, also while it saves.
      if (!isMounted()) return notifyFailure(failure, t('Failed to update username'));
      // An Error with an empty message falls through to the general text, as does anything thrown
      // that isn't an Error.
      setError((failure instanceof Error && failure.message) || t('Failed to update username'));
      setSaving(false);
    }
  }

  return (
    <form
      className={styles.form}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a page.
        event.preventDefault();
        void save();
      }}
    >
      <div className={styles.head}>
        <PlatformMark platform={platform} large />
        <div>
          <b>{t('Your {platform} username', { platform: label })}</b>
          <small>{t('Gifts sent on this account fire your game events.')}</small>
        </div>
      </div>
      <Field
        label={t('Username')}
        error={
          problem && (
            <span className={styles.note}>
              <CxIcon name="alert" size={15} />
              {problem}
            </span>
          )
        }
        hint={
          <span className={styles.note}>
            <CxIcon name={locked ? 'lock' : 'info'} size={15} />
            {locked
              ? t("Locked while you're LIVE. End LIVE to change it.")
              : t(
                  "Use the name on your {platform} profile, the part after the @. You can change it any time you're not LIVE.",
                  { platform: label },
                )}
          </span>
        }
      >
        <TextInput
          icon="@"
          value={text}
          clean={withoutAtSign}
          onChange={(value) => {
            setText(value);
            // The error belongs to the name that was sent, so it goes as soon as the text changes
            // and the rule for invalid names can show instead.
            setError(null);
          }}
          placeholder={t('username')}
          autoComplete="off"
          readOnly={isSaving}
          disabled={locked}
          trailing={
            isCurrent && (
              <span className={styles.current}>
                <CxIcon name="check" size={14} />
                {t('Current')}
              </span>
            )
          }
        />
      </Field>
      <div className={styles.foot}>
        {onOpenSettings && (
          <Button look="ghost" size="small" className={styles.more} onClick={onOpenSettings}>
            {t('More in Settings')}
            <CxIcon name="right" size={14} />
          </Button>
        )}
        <div>
          <Button size="small" disabled={isSaving} onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button
            type="submit"
            look="primary"
            size="small"
            busy={isSaving}
            disabled={!canSave}
            title={isCurrent && !isSaving ? t('Change the username to save') : undefined}
          >
            {isSaving ? (props.savingLabel ?? t('Saving…')) : t('Save')}
          </Button>
        </div>
      </div>
    </form>
  );
}
