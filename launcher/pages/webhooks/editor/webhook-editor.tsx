/*
 * Lays out the sheet for creating or editing a webhook: name and profile in the header, three
 * questions in the middle, and the actions with the test result in the footer. useEditor owns the
 * draft and hands it to the panes, which write back through set. Focus is moved by section name,
 * both on opening and when a check finds a problem. Leaving by Escape, backdrop or Cancel passes
 * the discard guard, while a finished save or deletion closes directly.
 */
import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { EditorFrame, EscapeHint, Questions } from '#launcher/features/rules/editor-frame.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { useDiscardGuard } from '#launcher/kit/dialog/use-discard-guard.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { IconTile } from '#launcher/kit/icon-tile.tsx';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import { tabStops } from '#launcher/kit/layers/focus.ts';
import { SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { repeatedPress } from '#launcher/kit/single-press.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { WEBHOOK_MAPPING_LIMITS, WEBHOOK_TRIGGERS } from '#shared/rules/effects.ts';
import { DeleteWebhookDialog } from '../dialogs.tsx';
import { WhIcon } from '../icons.tsx';
import type { Catalogue, ProfileView } from '../model/rows.ts';
import { giftOf } from '../model/rows.ts';
import { AddressQuestion } from './address-question.tsx';
import styles from './editor.module.css';
import { ExtrasQuestion } from './extras-question.tsx';
import { TestResult } from './test-result.tsx';
import { TriggerQuestion } from './trigger-question.tsx';
import type { EditorOptions } from './use-editor.ts';
import { useEditor } from './use-editor.ts';
import { eventWord, suggestedName } from './words.ts';

/** The panes mark these with `data-section`. */
export type EditorSection = 'address' | 'command' | 'gift' | 'sound';

interface Props extends EditorOptions {
  /**
   * Section to focus on opening. Without it no section is focused from here.
   */
  focus?: EditorSection;
  platform: LivePlatform;
  /**
   * Triggers on offer. The webhook's own trigger is added if it isn't among them: with gift and
   * follower here, a stored share webhook still shows its Share tab. The order comes from
   * WEBHOOK_TRIGGERS, not from this list.
   */
  triggers: readonly WebhookMapping['trigger'][];
  gifts: Catalogue;
  /**
   * With none, the header leaves out the profile choice.
   */
  profiles: readonly ProfileView[];
  /**
   * Passed on to the suggested name and the test result as well as to the address pane, since each
   * of them may be worded from the address.
   */
  hideAddress: boolean;
  /** Resolves to whether it was deleted. */
  onDelete: (mapping: WebhookMapping) => Promise<boolean>;
}

export function WebhookEditor(props: Props) {
  const { mapping, focus, platform, triggers, gifts, profiles, hideAddress, onDelete, onClose } = props;
  const t = useT();
  const tGift = useTGift();
  const id = useId();
  const isMounted = useIsMounted();
  const panes = useRef<HTMLDivElement>(null);
  // The dialog also needs stored, so a webhook that was never saved can't reach it. It names the
  // webhook by the draft's trimmed name, then the stored name, then a general phrase.
  const [isDeleting, setDeleting] = useState(false);

  // Finds a section by its data-section mark, inside the panes only, and focuses its first tab
  // stop. A section that isn't on screen, such as gift under the share trigger, or a missing name
  // simply matches nothing.
  function focusSection(name: EditorSection | undefined): void {
    const section = panes.current?.querySelector<HTMLElement>(`[data-section="${name}"]`);
    if (section) tabStops(section)[0]?.focus();
  }
  // An effect event reads focus without making it a dependency, so the effect runs on mount alone
  // and a later change of focus can't pull the user out of a field.
  const focusFirst = useEffectEvent(() => focusSection(focus));
  useEffect(() => focusFirst(), []);

  // A problem with any field but the url leads to the command box. That pane is on screen only
  // while the trigger is chat_command.
  const editor = useEditor(props, (field) => focusSection(field === 'url' ? 'address' : 'command'));
  // While busy the footer buttons are marked aria-disabled, not disabled, so they can keep focus.
  // They still receive clicks, and the checks at the start of save and test are what stop a second
  // run.
  const { draft, stored, set, saving, testing } = editor;
  // Off during a save: the draft is already on its way, so leaving needs no question. If that save
  // then fails, useEditor reports it in a toast.
  const guard = useDiscardGuard(editor.dirty && !saving, {
    body: t("Your changes aren't saved yet."),
    cancelLabel: t('Keep editing'),
  });
  // Every way out that could lose edits has to use this. The bare onClose is for when the work is
  // saved or the webhook is gone.
  const close = () => guard.discardThen(onClose);

  const gift = giftOf(draft, gifts);
  // Without a gift in the draft, or before the catalogue knows it, the second argument is
  // undefined and eventWord has to manage from the draft alone.
  const event = eventWord(draft, gift && tGift(gift.name));
  // Follows stored, not mapping: when a new webhook was saved but later edits kept the editor
  // open, the button changes from Create webhook to Save changes.
  const saveLabel = stored ? t('Save changes') : t('Create webhook');

  return (
    <EditorFrame onEscape={close} onBackdrop={close}>
      <SheetHeader
        lead={
          <IconTile accent>
            <WhIcon name="hook" />
          </IconTile>
        }
        title={stored ? t('Edit webhook') : t('New webhook')}
        onClose={close}
        tools={
          <div className={styles.tools}>
            <label htmlFor={`${id}-name`}>{t('Name')}</label>
            <div className={styles.name}>
              <TextInput
                id={`${id}-name`}
                value={draft.name}
                maxLength={WEBHOOK_MAPPING_LIMITS.nameLength}
                placeholder={suggestedName(event, draft.url, hideAddress)}
                onChange={(name) => set({ name })}
              />
            </div>
            {profiles.length > 0 && (
              <>
                <label htmlFor={`${id}-profile`}>
                  <WhIcon name="list" size={16} /> {t('Profile')}
                </label>
                <div className={styles.profile}>
                  <Select
                    id={`${id}-profile`}
                    label={t('Profile')}
                    options={profiles.map(({ id, name }) => ({ value: id, label: name }))}
                    value={draft.profileId}
                    onChange={(profileId) => set({ profileId })}
                  />
                </div>
              </>
            )}
            <span>
              <PlatformMark platform={platform} /> {platformLabel(platform)}
            </span>
          </div>
        }
      />
      <Questions ref={panes}>
        <TriggerQuestion
          editor={editor}
          platform={platform}
          triggers={WEBHOOK_TRIGGERS.filter(
            (trigger) => triggers.includes(trigger) || trigger === mapping?.trigger,
          )}
        />
        <AddressQuestion editor={editor} event={event} gift={gift} platform={platform} hidden={hideAddress} />
        <ExtrasQuestion editor={editor} event={event} />
      </Questions>
      <SheetFooter>
        {stored && (
          <Button look="ghost" icon={<WhIcon name="trash" />} onClick={() => setDeleting(true)}>
            {t('Delete')}
          </Button>
        )}
        <Button
          look="quiet"
          icon={<WhIcon name="play" />}
          busy={testing}
          aria-disabled={testing}
          onClick={repeatedPress(editor.test)}
        >
          {testing ? t('Sending…') : t('Send a test')}
        </Button>
        <TestResult outcome={editor.outcome} saveError={editor.saveError} hidden={hideAddress} />
        <EscapeHint />
        <Button onClick={close}>{t('Cancel')}</Button>
        <Button look="primary" busy={saving} aria-disabled={saving} onClick={editor.save}>
          {saving ? t('Saving…') : saveLabel}
        </Button>
      </SheetFooter>
      {guard.dialog}
      {isDeleting && stored && (
        <DeleteWebhookDialog
          name={draft.name.trim() || stored.name || t('this webhook')}
          onClose={() => setDeleting(false)}
          onConfirm={async () => {
            // A refused or failed deletion resolves to false and leaves the editor open with its
            // draft. The mounted check comes after the wait, so an editor closed meanwhile doesn't
            // call onClose again. Unsaved edits raise no question here, since their webhook no
            // longer exists.
            if ((await onDelete(stored)) && isMounted()) onClose();
          }}
        />
      )}
    </EditorFrame>
  );
}
