/*
 * Lets the streamer choose a trigger type among those the platform's capabilities allow, then
 * shows the fields that belong to the chosen type. It keeps no state: the current value comes in
 * as a prop, and each edit goes out through onChange as a whole new value. The field components
 * send partial patches to one shared function, which merges them into the value. Settings of the
 * gift grid pass through untouched, apart from the selected gift and its handler, which are tied
 * to the value here.
 */
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { useT } from '#launcher/kit/text.ts';
import { commandPace } from '#shared/games/engines.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';
import { isTriggerSupported } from '#shared/rules/trigger-mapping.ts';
import { textKey } from '#shared/text-key.ts';
import { GiftsBoundary } from '../gifts/gift-tiles.tsx';
import type { GiftGridProps } from './gift-grid.tsx';
import { GiftGrid } from './gift-grid.tsx';
import { ChatFields, LikesField, ShareCooldown } from './trigger-fields.tsx';
import styles from './trigger-picker.module.css';
import type { TriggerPickerValue } from './trigger-value.ts';
import { LIKE_PRESETS } from './trigger-value.ts';

/**
 * Sets the order of the choices on screen; filtering by platform keeps it. A type that is missing
 * here can't be picked on any platform.
 */
const TRIGGER_PICKER_ORDER: readonly TriggerType[] = [
  'follower',
  'gift',
  'share',
  'like',
  'subscribe',
  'chat_command',
];

export const TRIGGER_LABELS = {
  follower: textKey('Follower'),
  gift: textKey('Gift'),
  share: textKey('Share'),
  like: textKey('Like'),
  subscribe: textKey('Subscribe'),
  chat_command: textKey('Chat Command'),
};

export const TRIGGER_ICONS: Record<TriggerType, string> = {
  follower: '👥',
  gift: '🎁',
  share: '🔗',
  like: '❤️',
  subscribe: '⭐',
  chat_command: '💬',
};

/**
 * Takes the gift grid's own props, less the two that the picker fills in from value and onChange.
 */
interface Props extends Omit<GiftGridProps, 'giftId' | 'onSelect'> {
  value: TriggerPickerValue;
  onChange: (value: TriggerPickerValue) => void;
  minLikes?: number;
  likeOptions?: readonly number[];
  /** "none" leaves cooldowns to the owner. */
  cooldowns?: 'mapping' | 'none';
  maxCommandLength?: number;
}

/** Which viewer action sets a rule off, out of those that the platform reports. */
export function TriggerPicker(props: Props) {
  // What isn't named here is collected in grid and handed to the gift grid; the platform is among
  // it and is read from there too.
  const {
    value,
    onChange,
    minLikes = commandPace(null).minLikes,
    likeOptions = LIKE_PRESETS,
    cooldowns = 'mapping',
    maxCommandLength = 50,
    ...grid
  } = props;
  const t = useT();
  const capabilities = LIVE_CAPABILITIES[grid.platform];
  const withCooldowns = cooldowns === 'mapping';
  // Merges into the value of the current render. Two calls in a row before a new render would both
  // start from that same value, and the second would undo the first, so changes that belong
  // together go in one patch.
  const update = (patch: Partial<TriggerPickerValue>) => onChange({ ...value, ...patch });

  const types = TRIGGER_PICKER_ORDER.filter((type) => isTriggerSupported(type, capabilities)).map((type) => ({
    value: type,
    label: t(TRIGGER_LABELS[type]),
    icon: (
      <span className={styles.emoji} aria-hidden>
        {TRIGGER_ICONS[type]}
      </span>
    ),
  }));
  // A new type starts without a chosen gift, which stands for any gift. Choosing likes also lifts
  // the stored number to the minimum: with a minimum of 45, 1 becomes 45 while 100 stays 100.
  const chooseType = (trigger: TriggerType) =>
    update({
      trigger,
      giftId: null,
      ...(trigger === 'like' && { likesRequired: Math.max(value.likesRequired, minLikes) }),
    });

  return (
    <div className={styles.picker}>
      <Field label={t('Trigger Type')}>
        <Segmented label={t('Trigger Type')} options={types} value={value.trigger} onChange={chooseType} />
      </Field>
      {value.trigger === 'like' && (
        <LikesField
          value={value}
          update={update}
          options={likeOptions}
          fewest={minLikes}
          perViewer={capabilities.perViewerLikes}
        />
      )}
      {value.trigger === 'share' && withCooldowns && <ShareCooldown value={value} update={update} />}
      {value.trigger === 'chat_command' && (
        <ChatFields
          value={value}
          update={update}
          platform={grid.platform}
          maxLength={maxCommandLength}
          withCooldowns={withCooldowns}
        />
      )}
      {value.trigger === 'gift' && (
        <GiftsBoundary>
          <GiftGrid {...grid} giftId={value.giftId} onSelect={(giftId) => update({ giftId })} />
        </GiftsBoundary>
      )}
    </div>
  );
}
