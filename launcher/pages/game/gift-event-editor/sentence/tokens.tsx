/*
 * Puts the draft of a gift event, and the catalogue entries that go with it, into the icons and
 * words of the sentence. The builders take the same facts and return a `Token`, so the component
 * that draws them needs to know nothing of triggers, commands or pools. They are plain functions
 * without state, and they read the language through the imported text helpers, not through a hook.
 * They must therefore run during a render to keep up with the draft.
 */
import type { ReactNode } from 'react';
import { GiftArt } from '#launcher/features/pickers/gifts/gift-art.tsx';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { soundName } from '#launcher/features/pickers/sounds/sound-words.ts';
import { TRIGGER_SHAPES } from '#launcher/features/pickers/triggers/trigger-shapes.ts';
import { commandName, paramSummary } from '#launcher/features/rules/mapping-words.ts';
import { formatNumber } from '#launcher/kit/format.ts';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { getLocale, t, tCatalog, tCount, tGift } from '#launcher/kit/text.ts';
import { isBannerTrigger } from '#shared/banner/banner-item.ts';
import type { AudioUpload, GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { MappingDraft } from '../draft/mapping-drafts.ts';
import { EditorIcon } from '../icons.ts';
import { chordText } from '../use-other-rules.ts';
import styles from './sentence.module.css';

export interface SentenceFacts {
  draft: MappingDraft;
  isNew: boolean;
  /**
   * Tells "nothing decided yet" from "any gift", as the draft holds no gift id in either case.
   */
  giftChosen: boolean;
  /**
   * Undefined for any gift, and also when the draft's gift id has no matching entry. `giftToken`
   * tells the two apart by `draft.giftId`.
   */
  gift: Gift | undefined;
  platform: LivePlatform;
  command: GameCommand | undefined;
  commands: readonly GameCommand[];
  isKeyboard: boolean;
  sound: AudioUpload | undefined;
  bannerName: string;
  bannerShow: boolean;
  defaultLabel: string | null;
}

/** One part of the sentence. "empty" isn't set yet, "off" doesn't apply. */
export interface Token {
  icon: ReactNode;
  label: ReactNode;
  meta: ReactNode;
  /** Replaces `meta` in a compact sentence. */
  shortMeta?: string;
  look?: 'empty' | 'off';
}

/**
 * The look of a part that still waits for a choice. `bannerToken` reuses it with an icon of its
 * own.
 */
const unset = (label: string, meta: string): Token => ({
  icon: <EditorIcon name="plus" />,
  label,
  meta,
  look: 'empty',
});

export function leadWords({ trigger }: MappingDraft): string {
  if (trigger === 'gift' || trigger === 'like') return t('When a viewer sends');
  return trigger === 'chat_command' ? t('When a viewer types') : t('When someone');
}

/**
 * The order of the checks matters. A known gift wins; an id without a gift is "Unavailable"; only
 * without an id does `giftChosen` decide between the prompt and "Any gift".
 */
function giftToken({ draft, gift, giftChosen, platform }: SentenceFacts): Token {
  const icon = <GiftArt url={gift?.iconUrl} size={gift?.iconUrl ? 26 : 18} />;
  if (gift) {
    const meta = (
      <>
        <Unit platform={platform} /> {priceText(gift.coinValue, platform)}
      </>
    );
    return { icon, label: tGift(gift.name), meta };
  }
  if (draft.giftId) return { icon, label: t('Unavailable'), meta: t('Choose a gift'), look: 'empty' };
  if (!giftChosen)
    return { icon, label: t('Choose a gift'), meta: t('or likes, follows, chat'), look: 'empty' };
  return { icon, label: t('Any gift'), meta: t('every gift') };
}

export function triggerToken(facts: SentenceFacts): Token {
  const { trigger, likesRequired, chatCommand, cooldownMs } = facts.draft;
  const icon = <Glyph drawing={TRIGGER_SHAPES[trigger]} size={18} />;
  // There is no default case, so under strict null checks a new trigger type without words here
  // fails to compile.
  switch (trigger) {
    case 'gift':
      return giftToken(facts);
    case 'like':
      return { icon, label: tCount(likesRequired, '{count} like', '{count} likes'), meta: t('per viewer') };
    case 'follower':
      return { icon, label: t('follows you'), meta: t('new follower') };
    case 'share':
      return { icon, label: t('shares your LIVE'), meta: t('share') };
    case 'chat_command': {
      // The cooldown is stored in milliseconds and shown in whole seconds: 1500 gives 1.5, which
      // rounds to "2s". Zero drops the cooldown from the words.
      const meta = cooldownMs
        ? t('chat · {seconds}s cooldown', { seconds: Math.round(cooldownMs / 1000) })
        : t('chat command');
      // Trimmed, so a command of nothing but spaces counts as not set.
      const typed = chatCommand.trim();
      return typed
        ? { icon, label: <code>{typed}</code>, meta }
        : { icon, label: t('a command'), meta, look: 'empty' };
    }
    case 'subscribe':
      return facts.platform === 'youtube'
        ? { icon, label: t('becomes a member'), meta: t('channel membership') }
        : { icon, label: t('subscribes'), meta: t('subscription') };
  }
}

/**
 * `total` includes the named event. With 4 events and 2 wanted it reads "2 random events" and
 * "from 4"; with 2 events and 5 wanted the pick is cut to 1, which reads "{event} or 1 more" and
 * "1 of 2".
 */
function poolWords(event: string, total: number, wanted: number): Pick<Token, 'label' | 'meta'> {
  if (total < 2) return { label: event, meta: t('random · tick more events') };
  const pick = Math.min(wanted, total - 1);
  return pick > 1
    ? { label: t('{count} random events', { count: pick }), meta: t('random · from {total}', { total }) }
    : {
        label: t('{event} or {count} more', { event, count: total - 1 }),
        meta: t('random · 1 of {total}', { total }),
      };
}

export function eventToken({ draft, isKeyboard, command, commands, isNew, sound }: SentenceFacts): Token {
  const { keyboardKeys, keyboardDurationMs, pool, commandParams } = draft;
  // Checked first: for a keyboard the keys are the event, and command and pool are not looked at.
  if (isKeyboard) {
    if (!keyboardKeys.length) return unset(t('Set the keys'), t('keyboard'));
    const meta = t('hold {ms} ms', { ms: formatNumber(getLocale(), keyboardDurationMs) });
    return { icon: <EditorIcon name="key" />, label: <code>{chordText(keyboardKeys)}</code>, meta };
  }
  if (!command) {
    // A stored gift event may consist of a sound alone, so it isn't asked to pick an event. A new
    // one still is, even when it has a sound already.
    if (!isNew && sound) return unset(t('No game event'), t('sound only'));
    return unset(
      t('Pick an event'),
      t('{count} in this game', { count: commands.filter(({ enabled }) => enabled).length }),
    );
  }
  const label = commandName(command, tCatalog);
  // The pool replaces the parameter summary but keeps the command's name, which `poolWords` uses
  // as the named event.
  if (pool) return { icon: <EditorIcon name="dice" />, ...poolWords(label, pool.events.length, pool.pick) };
  const summary = paramSummary(command, JSON.stringify(commandParams), tCatalog).join(' · ');
  // An empty summary, as with a command that has no parameters to tell, falls back to the category
  // and then to "General".
  const meta = summary || (command.category ? tCatalog(command.category) : t('General'));
  return { icon: <EditorIcon name="bolt" />, label, meta };
}

export function soundToken({ sound, draft }: SentenceFacts): Token {
  if (!sound) return unset(t('Add a sound'), t('optional'));
  // Volume is a fraction. Rounding hides floating-point remains: 0.29 * 100 is 28.999999999999996
  // and shows as 29%.
  const meta = t('sound · {percent}%', { percent: Math.round(draft.volume * 100) });
  return { icon: <EditorIcon name="note" />, label: soundName(sound.originalName), meta };
}

export function bannerToken({
  draft: { trigger },
  gift,
  bannerName,
  bannerShow,
  defaultLabel,
}: SentenceFacts): Token {
  // A blank custom name gives way to the default label. Without either, `label` is null.
  const label = bannerName.trim() || defaultLabel;
  const off = { icon: <EditorIcon name="bannerOff" />, look: 'off' } as const;
  // Comes before the `bannerShow` check, since that switch means nothing for a trigger without a
  // card.
  if (!isBannerTrigger(trigger)) {
    const others = trigger === 'chat_command' ? t('chat has no card') : t('subs have no card');
    return {
      ...off,
      label: t('Not on banner'),
      meta: trigger === 'share' ? t('shares have no card') : others,
    };
  }
  if (!bannerShow) return { ...off, label: t('Hidden on banner'), meta: label ?? t('banner name') };
  // The icon comes after the spread so that it replaces the plus sign of `unset`.
  if (!label) return { ...unset(t('Banner name'), t('optional')), icon: <EditorIcon name="banner" /> };
  return {
    icon: (
      <span className={styles.miniCard}>
        <GiftArt
          url={gift?.iconUrl}
          size={15}
          fallback={<Glyph drawing={TRIGGER_SHAPES[trigger]} size={12} />}
        />
      </span>
    ),
    label,
    meta: bannerName.trim() ? t('custom banner name') : t('banner name'),
    shortMeta: t('on banner'),
  };
}
