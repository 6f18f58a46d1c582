/*
 * Lets the streamer choose what sets off the gift event and shows the controls for that choice.
 * The tabs are limited to what the platform supports, and `draft.trigger` decides which form
 * appears below them. Switching tabs leaves the other triggers' values in the draft, so they are
 * still there on the way back. Gifts take a separate path: they are reported through `onPickGift`
 * and not through `update`.
 */
import type { Ref } from 'react';
import { GiftPicker } from '#launcher/features/pickers/gifts/gift-picker.tsx';
import { TRIGGER_SHAPES } from '#launcher/features/pickers/triggers/trigger-shapes.ts';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';
import { isTriggerSupported } from '#shared/rules/trigger-mapping.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { PaneProps } from '../pane.tsx';
import { PaneSection } from '../pane.tsx';
import { ChatForm, LikesForm, ShareForm } from './trigger-forms.tsx';

/**
 * The order here is the order of the tabs. The `Record` type demands a label for every trigger
 * type, and the labels are translated only when they are drawn.
 */
const TRIGGER_TABS: Record<TriggerType, TextKey> = {
  gift: textKey('Gift'),
  like: textKey('Likes'),
  follower: textKey('New follower'),
  share: textKey('Share'),
  chat_command: textKey('Chat command'),
  subscribe: textKey('Subscribe'),
};
/**
 * `Object.keys` is typed as plain strings, hence the cast.
 */
const TABS = Object.keys(TRIGGER_TABS) as TriggerType[];

interface Props extends PaneProps {
  platform: LivePlatform;
  gifts: readonly Gift[];
  usedGifts: ReadonlyMap<string, string | null>;
  minLikes: number;
  /**
   * False means that nothing is picked yet. The picker then gets undefined as its value, which
   * differs from a null gift id.
   */
  giftChosen: boolean;
  chatRefusals: number;
  onPickGift: (giftId: string | null) => void;
  /**
   * Goes to the gift picker, so it is attached only while the gift trigger is shown.
   */
  searchRef: Ref<HTMLInputElement>;
}

/** What a viewer has to do. */
export function TriggerEditor(props: Props) {
  const { draft, update, platform, gifts, usedGifts, minLikes, giftChosen, onPickGift, searchRef } = props;
  const t = useT();
  const tabs = TABS.filter((trigger) => isTriggerSupported(trigger, LIVE_CAPABILITIES[platform])).map(
    (value) => ({
      value,
      label: t(TRIGGER_TABS[value]),
      icon: <Glyph drawing={TRIGGER_SHAPES[value]} size={17} />,
    }),
  );
  // Likes are raised to the minimum but never lowered: with a minimum of 50, 10 becomes 50 and 100
  // stays. For other triggers the spread of `false` adds nothing, so `likesRequired` is left
  // alone.
  const choose = (trigger: TriggerType) =>
    update({
      trigger,
      ...(trigger === 'like' && { likesRequired: Math.max(draft.likesRequired, minLikes) }),
    });
  // On YouTube this trigger stands for channel memberships, so it needs other words there.
  const subscribeNote =
    platform === 'youtube'
      ? t('Fires once each time someone becomes a channel member during your stream. Nothing to set up.')
      : t('Fires once each time someone subscribes during your stream. Nothing to set up.');

  return (
    <PaneSection label={t('What viewers do')}>
      <Segmented label={t('What viewers do')} options={tabs} value={draft.trigger} onChange={choose} />
      {draft.trigger === 'gift' && (
        <GiftPicker
          {...{ gifts, platform, usedGifts, searchRef }}
          value={giftChosen ? draft.giftId : undefined}
          onChange={onPickGift}
          reveal="center"
          toggles
          sortable
        />
      )}
      {draft.trigger === 'like' && <LikesForm {...props} min={minLikes} />}
      {draft.trigger === 'share' && <ShareForm {...props} />}
      {draft.trigger === 'chat_command' && <ChatForm {...props} />}
      {draft.trigger === 'follower' && (
        <QsInlineAlert
          tone="info"
          title={t('Fires once each time someone follows you during your LIVE. Nothing to set up.')}
        />
      )}
      {draft.trigger === 'subscribe' && <QsInlineAlert tone="info" title={subscribeNote} />}
    </PaneSection>
  );
}
