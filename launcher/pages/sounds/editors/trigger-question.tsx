/*
 * Asks what sets a rule off, with the details of that trigger and the wait after it.
 * TriggerQuestion draws the choice of trigger and the wait, and TriggerBody the fields in between,
 * which change with the draft. Nothing is stored here: each control reads the editor's draft and
 * sends a patch to its set, so fields outside the patch keep their values.
 */
import { FittedGiftPicker } from '#launcher/features/pickers/gifts/fitted-gift-picker.tsx';
import { TRIGGER_SHAPES } from '#launcher/features/pickers/triggers/trigger-shapes.ts';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Question } from '#launcher/features/rules/editor-frame.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { SoundboardMapping } from '#shared/rules/effects.ts';
import type { SoundDraft } from '../model/drafts.ts';
import { byValue, coinOverlaps, isByValue, withTrigger } from '../model/drafts.ts';
import { rangeOf, supportedTriggers } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { TRIGGER_LABELS } from '../model/words.ts';
import { Note, SIcon } from '../parts.tsx';
import { CoinRangePicker } from './coin-range-picker.tsx';
import { LikesPicker } from './likes-picker.tsx';
import styles from './pickers.module.css';
import type { RuleEditor } from './use-rule-editor.ts';
import { WaitPicker } from './wait-picker.tsx';

interface Props {
  editor: RuleEditor;
  /** A stored rule keeps offering its trigger, even where the platform lacks it. */
  opened: SoundDraft;
  catalog: Catalog;
  /** The rules that a price range may overlap; without them, no range is offered. */
  coinRules?: readonly SoundboardMapping[];
  /**
   * Texts that differ with the kind of rule, translated by the caller.
   */
  words: {
    chatPlaceholder: string;
    /**
     * The type demands at least one idea, because the error for an empty chat word quotes the
     * first as its example.
     */
    chatIdeas: readonly [string, ...string[]];
    goesOff: string;
    wait: string;
  };
}

export function TriggerQuestion(props: Props) {
  const { editor, opened, catalog, coinRules, words } = props;
  const { draft, set } = editor;
  const t = useT();
  // The opened rule's trigger is added and the Set drops it if it is there already: gift and
  // chat_command with an opened like give three tiles, with an opened gift still two. Using opened
  // and not the draft keeps that tile on offer after another one is chosen.
  const triggers = [...new Set([...supportedTriggers(catalog.caps), opened.trigger])];
  // The choice between one gift and coin value needs the gift trigger and coinRules. An empty list
  // is enough, since only its absence hides the choice.
  return (
    <Question n={1} title={t('What sets it off?')}>
      <div className={styles.triggers}>
        <Segmented
          label={t('What sets it off?')}
          look="tiles"
          options={triggers.map((value) => ({
            value,
            label: t(TRIGGER_LABELS[value]),
            icon: <Glyph drawing={TRIGGER_SHAPES[value]} size={18} />,
          }))}
          value={draft.trigger}
          onChange={(trigger) => set(withTrigger(draft, trigger))}
        />
      </div>
      {draft.trigger === 'gift' && coinRules && (
        <Segmented<SoundDraft['giftMode']>
          label={t('Which gifts?')}
          size="small"
          options={[
            { value: 'one', label: t('One gift'), icon: <SIcon name="gift" size={15} /> },
            { value: 'value', label: t('By coin value'), icon: <SIcon name="dia" size={15} /> },
          ]}
          value={draft.giftMode}
          onChange={(giftMode) => set({ giftMode })}
        />
      )}
      <div className={styles.body}>
        <TriggerBody {...props} />
      </div>
      <WaitPicker
        label={words.wait}
        value={draft.cooldownMs}
        onChange={(cooldownMs) => set({ cooldownMs })}
      />
    </Question>
  );
}

/**
 * Without coinRules the list is empty, so a draft by coin value can still be drawn and simply has
 * no rules to overlap with.
 */
function TriggerBody({ editor: { draft, set, shown }, catalog, coinRules = [], words }: Props) {
  const t = useT();
  // Checked before the switch, which sees just the trigger and would show the picker for a single
  // gift.
  if (isByValue(draft)) {
    // The overlaps are worked out from the current draft at each render, while the range is marked
    // invalid only after a save was tried. byValue turns the picked range into a patch for the
    // draft.
    return (
      <CoinRangePicker
        catalog={catalog}
        range={rangeOf(draft)}
        overlaps={coinOverlaps(draft, coinRules)}
        invalid={shown.includes('coins')}
        onChange={(range) => set(byValue(range))}
      />
    );
  }
  switch (draft.trigger) {
    case 'gift':
      return (
        <div className={styles.gifts}>
          <FittedGiftPicker
            gifts={catalog.gifts}
            platform={catalog.platform}
            value={draft.giftId}
            onChange={(giftId) => set({ giftId })}
          />
        </div>
      );
    // The platform's caps tell the picker whether likes are counted per viewer.
    case 'like':
      return (
        <LikesPicker
          value={draft.likesRequired}
          perViewer={catalog.caps.perViewerLikes}
          goesOff={words.goesOff}
          onChange={(likesRequired) => set({ likesRequired })}
        />
      );
    case 'chat_command': {
      // Shared by the text field and the idea chips, so both edit the same word: a chip fills the
      // field, and a typed "!hype" equals the chip of that value.
      const setWord = (chatCommand: string) => set({ chatCommand });
      return (
        <>
          <Field
            label={t('Which chat word?')}
            error={
              shown.includes('chat') &&
              t('Enter a chat word, like {example}.', { example: words.chatIdeas[0] })
            }
          >
            <TextInput
              icon={<SIcon name="chat" />}
              placeholder={words.chatPlaceholder}
              value={draft.chatCommand}
              onChange={setWord}
            />
          </Field>
          <Note>{t("Goes off when a viewer's whole chat message is this word. Capitals don't matter.")}</Note>
          <Chips
            label={t('Ideas')}
            options={words.chatIdeas.map((value) => ({ value, label: value }))}
            value={draft.chatCommand}
            onChange={setWord}
          />
        </>
      );
    }
    // Followers and shares have no settings, so a note takes the place of fields. A new trigger
    // without its own case would also land here and be described as a share.
    default:
      return (
        <p className={styles.triggerNote}>
          <TriggerToken trigger={draft.trigger} size={40} square />
          {draft.trigger === 'follower'
            ? t("Goes off each time someone new follows you while you're LIVE.")
            : t('Goes off each time a viewer shares your LIVE.')}
        </p>
      );
  }
}
