/*
 * Draws the form parts for triggers on likes, shares and chat commands. They keep no state: each
 * reads `value` and passes `update` an object with just the field that changed, so merging it into
 * the rest is up to `update`. Durations are stored in milliseconds and edited in seconds, and
 * `SecondsField` converts between the two.
 */
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { TRIGGER_MAPPING_LIMITS } from '#shared/rules/trigger-mapping.ts';
import styles from './trigger-picker.module.css';
import type { TriggerFieldsProps } from './trigger-value.ts';

/**
 * The wait that switching on begins with. A length set earlier isn't remembered: switching off
 * writes 0, and switching on again starts from these 10 seconds.
 */
const SHARE_COOLDOWN_MS = 10_000;

interface LikesProps extends TriggerFieldsProps {
  options: readonly number[];
  /**
   * Counts below this aren't offered, even when the current value is one of them.
   */
  fewest: number;
  /**
   * Adds the hint about likes per user; the counts on offer stay the same.
   */
  perViewer: boolean;
}

export function LikesField({ value, update, options, fewest, perViewer }: LikesProps) {
  const t = useT();
  // The current value joins the options so that a count outside the usual ones still shows as
  // chosen, and the set drops it if it is already there. Options 15, 50 and 100 with a value of 30
  // and `fewest` 15 give 15, 30, 50, 100. The comparator matters: sorted as text, 100 would come
  // before 15.
  const counts = [...new Set([...options, value.likesRequired])]
    .filter((count) => count >= fewest)
    .sort((a, b) => a - b);
  return (
    <Field
      label={t('Likes Required')}
      hint={
        perViewer &&
        t('How many likes a user must send before the action triggers (TikTok sends likes in batches of 15)')
      }
    >
      <Chips
        label={t('Likes Required')}
        options={counts.map((count) => ({ value: count, label: t('{count} likes', { count }) }))}
        value={value.likesRequired}
        onChange={(likesRequired) => update({ likesRequired })}
      />
    </Field>
  );
}

interface SecondsProps {
  label: string;
  hint?: string;
  ms: number;
  /** In seconds. */
  min?: number;
  /**
   * In milliseconds, unlike `min`; it is divided by 1000 for the stepper.
   */
  maxMs?: number;
  onChange: (ms: number) => void;
}

/**
 * Shows whole seconds: 1,500 ms appears as 2, but the stored value stays as it is until the
 * streamer edits it. Emptying the field stores the minimum, so `min` 1 gives 1,000 ms.
 */
export const SecondsField = ({
  label,
  hint,
  ms,
  min = 0,
  maxMs = TRIGGER_MAPPING_LIMITS.cooldownMs.max,
  onChange,
}: SecondsProps) => (
  <Field label={label} hint={hint}>
    <Stepper
      value={Math.round(ms / 1000)}
      min={min}
      max={maxMs / 1000}
      onChange={(seconds) => onChange(seconds * 1000)}
      onEmpty={() => onChange(min * 1000)}
    />
  </Field>
);

export function ShareCooldown({ value, update }: TriggerFieldsProps) {
  const t = useT();
  // There is no separate flag: a cooldown above 0 is what "on" means. That is why the field below
  // has a minimum of 1. With 0, emptying it would turn the switch off and remove the field in the
  // middle of an edit.
  const isOn = value.userCooldownMs > 0;
  return (
    <>
      <Switch
        label={t('Per-user share cooldown')}
        detail={t('How long each viewer must wait before their shares trigger this mapping again.')}
        on={isOn}
        onChange={(on) => update({ userCooldownMs: on ? SHARE_COOLDOWN_MS : 0 })}
      />
      {isOn && (
        <SecondsField
          label={t('User cooldown (seconds)')}
          ms={value.userCooldownMs}
          min={1}
          onChange={(userCooldownMs) => update({ userCooldownMs })}
        />
      )}
    </>
  );
}

/**
 * The result is spread straight into `Switch`, so its keys must stay the names of that component's
 * props. Platforms without a branch get the general wording about subscribers.
 */
export function subscriberWords(platform: LivePlatform, t: Translate) {
  if (platform === 'youtube')
    return {
      label: t('Members only'),
      detail: t('When enabled, only channel members can trigger this command.'),
    };
  if (platform === 'tiktok')
    return {
      label: t('Super fans only'),
      detail: t('When enabled, only TikTok subscribers (super fans) can trigger this command.'),
    };
  return {
    label: t('Subscribers only'),
    detail: t('When enabled, only subscribers can trigger this command.'),
  };
}

interface ChatProps extends TriggerFieldsProps {
  platform: LivePlatform;
  maxLength: number;
  /**
   * False hides both cooldown fields but doesn't reset the values stored for them.
   */
  withCooldowns: boolean;
}

/**
 * The command goes to `update` as typed, with no trimming or change of case here. The two
 * cooldowns are independent, one for everybody and one per chatter, and both use the default
 * minimum of 0, so emptying a field switches that cooldown off.
 */
export function ChatFields({ value, update, platform, maxLength, withCooldowns }: ChatProps) {
  const t = useT();
  return (
    <>
      <Field
        label={t('Command text')}
        hint={t(
          'The exact text a chatter must type to fire this. Case-insensitive, leading/trailing spaces ignored.',
        )}
      >
        <TextInput
          value={value.chatCommand}
          placeholder="!jump"
          maxLength={maxLength}
          autoComplete="off"
          onChange={(chatCommand) => update({ chatCommand })}
        />
      </Field>
      {withCooldowns && (
        <div className={styles.pair}>
          <SecondsField
            label={t('Cooldown (seconds)')}
            hint={t(
              'After anyone fires this command, nobody can fire it again until N seconds pass. 0 = no cooldown.',
            )}
            ms={value.cooldownMs}
            onChange={(cooldownMs) => update({ cooldownMs })}
          />
          <SecondsField
            label={t('User cooldown (seconds)')}
            hint={t(
              'How long the same chatter must wait before firing this command again. 0 = no per-user cooldown.',
            )}
            ms={value.userCooldownMs}
            onChange={(userCooldownMs) => update({ userCooldownMs })}
          />
        </div>
      )}
      <Switch
        {...subscriberWords(platform, t)}
        on={value.subscribersOnly}
        onChange={(subscribersOnly) => update({ subscribersOnly })}
      />
    </>
  );
}
