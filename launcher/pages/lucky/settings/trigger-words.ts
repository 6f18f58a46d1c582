/*
 * Puts a lucky trigger into words for the list: a name, and a line of details under it. The
 * wording of the minimum gift value is kept per platform and serves both that line and the field
 * in the trigger dialog. The tables hold text keys, which are translated only where they are
 * shown.
 */
import { subscriberWords } from '#launcher/features/pickers/triggers/trigger-fields.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LuckyTrigger } from '#shared/lucky/live-config.ts';
import { textKey } from '#shared/text-key.ts';

const SUBS_COUNT = textKey('Gifted subs always count');

/** A minimum gift value: its unit, the field's hint, and the gifts that it doesn't apply to. */
export const MIN_VALUE_WORDS = {
  tiktok: {
    unit: textKey('coins'),
    hint: textKey("Smaller gifts don't count. 0 counts every gift."),
    exempt: null,
  },
  youtube: {
    unit: textKey('Jewels'),
    hint: textKey(
      'Only Jewel gifts are compared. Super Chats, Super Stickers and gifted memberships always count.',
    ),
    exempt: textKey('Super Chats and memberships always count'),
  },
  twitch: {
    unit: textKey('Bits'),
    hint: textKey('Only Bits are compared. Gifted subs always count.'),
    exempt: SUBS_COUNT,
  },
  kick: {
    unit: textKey('Kicks'),
    hint: textKey('Only Kicks are compared. Gifted subs always count.'),
    exempt: SUBS_COUNT,
  },
};

/**
 * `giftName` is undefined when the stored gift isn't found among the platform's gifts; the name is
 * then "Gift", distinct from "Any Gift" for a trigger with no gift set. There is no default case,
 * so under strict null checks a new trigger type fails to compile until it is named here.
 */
export function triggerName(trigger: LuckyTrigger, giftName: string | undefined, t: Translate): string {
  switch (trigger.trigger) {
    case 'gift':
      return trigger.giftId ? (giftName ?? t('Gift')) : t('Any Gift');
    case 'follower':
      return t('New follower');
    case 'share':
      return t('Stream share');
    case 'like':
      return t('Every {count} likes', { count: trigger.likesRequired });
    case 'subscribe':
      return t('Subscribe');
    case 'chat_command':
      return t('Chat: {command}', { command: trigger.chatCommand ?? '' });
  }
}

/**
 * Parts that don't apply come out false or null and are filtered away before joining. On Twitch,
 * Any Gift with a count of 5, a minimum of 100 and a 3000 ms cooldown gives "One play every 5
 * gifts · Worth 100 Bits or more · Gifted subs always count · 3s cooldown".
 */
export function triggerDetails(trigger: LuckyTrigger, platform: LivePlatform, t: Translate): string {
  const { unitsPerPlay: count, minUnitValue: value, cooldownMs, userCooldownMs } = trigger;
  const { unit, exempt } = MIN_VALUE_WORDS[platform];
  const isGift = trigger.trigger === 'gift';
  // A stored minimum is left unmentioned once a particular gift is set, just as the dialog hides
  // its field then.
  const hasMinimum = isGift && !trigger.giftId && value > 0;
  return [
    isGift && (count > 1 ? t('One play every {count} gifts', { count }) : t('One play per gift')),
    hasMinimum && t('Worth {value} {unit} or more', { value, unit: t(unit) }),
    hasMinimum && exempt && t(exempt),
    cooldownMs > 0 && t('{seconds}s cooldown', { seconds: cooldownMs / 1000 }),
    userCooldownMs > 0 && t('{seconds}s per viewer', { seconds: userCooldownMs / 1000 }),
    trigger.trigger === 'chat_command' && trigger.subscribersOnly && subscriberWords(platform, t).label,
  ]
    .filter(Boolean)
    .join(' · ');
}
