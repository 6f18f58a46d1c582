/*
 * Draws the bar at the bottom of the gift event window and chooses the hint shown there.
 * footerHint derives one sentence from the editor's readiness flags, draft and target;
 * EditorFooter holds no state and reports clicks through its callbacks. The window computes the
 * hint for a new gift event and passes null for an existing one. An error takes the place of both
 * the hint and the list of unsaved changes.
 */
import { Button } from '#launcher/kit/button.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './editor.module.css';
import type { MappingWindowProps } from './props.ts';
import type { Editor } from './use-editor.ts';

/** What a new gift event still needs. */
export function footerHint(editor: Editor, target: MappingWindowProps['target'], t: Translate): string {
  // The cases run from most to least complete, so each later check may assume the earlier ones
  // failed.
  const { isTriggerReady, isEventReady, eventLabel: event, context, session } = editor;
  if (isTriggerReady && isEventReady) return t('Sound and banner name are optional.');
  if (isTriggerReady)
    return context.isKeyboard ? t('Now set the keys it presses.') : t('Now pick what happens in the game.');
  // Here the trigger is not ready yet. Past this check there is an event label and a chosen
  // command, so the texts below can name the event.
  if (!event || context.isKeyboard || !session.draft.commandId)
    return t('Pick a gift, then choose what happens in the game.');
  // Params of null and of {} both count as no catalogue settings: each gives zero keys and leads
  // to the "ready to go" text.
  return target.mode === 'new' && Object.keys(target.params ?? {}).length
    ? t('Pick a gift to finish. {event} keeps your catalogue settings.', { event })
    : t('Pick a gift to finish. {event} is ready to go.', { event });
}

interface Props {
  isNew: boolean;
  isSaving: boolean;
  hint: string | null;
  error: string;
  changes: readonly string[];
  canSave: boolean;
  /**
   * Leaving this out removes the Delete button altogether, as the window does for a new gift
   * event.
   */
  onDelete?: () => void;
  onCancel: () => void;
  onSave: () => void;
}

export function EditorFooter({
  isNew,
  isSaving,
  hint,
  error,
  changes,
  canSave,
  onDelete,
  onCancel,
  onSave,
}: Props) {
  const t = useT();
  const saveLabel = isNew ? t('Add gift event') : t('Save changes');
  return (
    <footer className={styles.footer}>
      {onDelete && (
        <Button look="ghost" icon={<PopIcon name="trash" />} disabled={isSaving} onClick={onDelete}>
          {t('Delete')}
        </Button>
      )}
      {hint && !error && <p className="ellipsis">{hint}</p>}
      <span className="qp-spacer" />
      {error ? (
        <p className={styles.error} role="alert" title={error}>
          {error}
        </p>
      ) : (
        changes.length > 0 && (
          <p className={styles.unsaved} title={commaList(changes)}>
            <b>{t('Unsaved changes')}</b> · {commaList(changes)}
          </p>
        )
      )}
      <span className={styles.escape}>
        <Keys keys={[t('Esc')]} /> {t('to close')}
      </span>
      <Button onClick={onCancel}>{t('Cancel')}</Button>
      <Button
        look="primary"
        icon={isNew && <PopIcon name="plus" />}
        busy={isSaving}
        // Not `disabled` while saving: after a failure the focus is still here.
        aria-disabled={isSaving || undefined}
        disabled={!canSave}
        onClick={onSave}
      >
        {isSaving ? t('Saving…') : saveLabel}
      </Button>
    </footer>
  );
}
