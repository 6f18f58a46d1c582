/*
 * Renders the two halves of a gift event row, the trigger and what it sets off, each as a pill
 * with a name and a short line of detail. `GiftPill` leaves its detail line to `TriggerMeta`, and
 * `EventPill` takes its own from the key timing or from `useCommandMeta`. Nothing is changed here:
 * a click only calls the `onOpen` that the row passed in.
 */
import type { ReactNode } from 'react';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { paramSummary, poolOf, poolWords } from '#launcher/features/rules/mapping-words.ts';
import { RulePill, TriggerPill } from '#launcher/features/rules/rule-pill.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { Keys } from '#launcher/kit/keys.tsx';
import { tCount, useT, useTCatalog, useTGift } from '#launcher/kit/text.ts';
import type { GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import { DEFAULT_HOLD_MS } from '../gift-event-editor/draft/mapping-drafts.ts';

interface GiftPillProps {
  mapping: TriggerMapping;
  /**
   * Undefined both for a rule without a `giftId` and for one whose gift wasn't found;
   * `TriggerMeta` tells the two apart.
   */
  gift: Gift | undefined;
  platform: LivePlatform;
  triggerName: string;
  isUnavailable: boolean;
  isJustImported: boolean;
  onOpen: () => void;
}

/** The trigger half of a row. */
export function GiftPill(props: GiftPillProps) {
  const { mapping, gift, triggerName, isUnavailable, isJustImported, onOpen } = props;
  const t = useT();
  const tGift = useTGift();
  // The long wording needs the gift's own name, so without a `gift` the trigger name stays. For an
  // unavailable gift this text is also the tooltip.
  const name =
    isUnavailable && gift
      ? t('{name} (Unavailable in your country)', { name: tGift(gift.name) })
      : triggerName;
  // An empty chat command doesn't count as typed, so the name then keeps its usual look.
  const isTyped = mapping.trigger === 'chat_command' && Boolean(mapping.chatCommand);
  return (
    <TriggerPill
      token={{ trigger: mapping.trigger, gift }}
      name={name}
      nameLook={isTyped ? 'typed' : undefined}
      badge={isJustImported ? t('NEW') : undefined}
      meta={<TriggerMeta {...props} />}
      unavailable={isUnavailable}
      off={!mapping.enabled}
      title={isUnavailable ? name : t('Edit trigger')}
      onOpen={onOpen}
    />
  );
}

/**
 * The order of the checks for a gift matters. Unavailability comes before the price, and a missing
 * gift has to be handled before `gift.coinValue` is read. With a `giftId` it reads "Gift", without
 * one "Every gift".
 */
function TriggerMeta({ mapping, gift, platform, isUnavailable }: GiftPillProps): ReactNode {
  const t = useT();
  const figures = useNumberFormat();
  switch (mapping.trigger) {
    case 'gift':
      if (isUnavailable) return t('Unavailable in your country');
      if (!gift) return mapping.giftId ? t('Gift') : t('Every gift');
      if (platform === 'youtube') return t('YouTube gift');
      return (
        <>
          <Unit platform={platform} />
          {priceText(gift.coinValue, platform)}
        </>
      );
    case 'like': {
      // `||` rather than `??`, so a stored 0 also becomes `USUAL_LIKES` and the row never says
      // "Every 0 likes".
      const likes = mapping.likesRequired || USUAL_LIKES;
      return tCount(likes, 'Every {count} like', 'Every {count} likes', { count: figures(likes) });
    }
    case 'follower':
      return t('Follow');
    case 'share':
      return t('Someone shares your LIVE');
    case 'chat_command':
      if (!mapping.subscribersOnly) return t('Chat command');
      return platform === 'youtube' ? t('Members only') : t('Super fans only');
    default:
      // Reached by each trigger not named above, so a new kind of trigger needs its own case or it
      // will read "Subscribe".
      return t('Subscribe');
  }
}

interface EventPillProps {
  mapping: TriggerMapping;
  command: GameCommand | undefined;
  isKeyboard: boolean;
  /**
   * Empty for games that aren't played by keyboard, in which case `name` is shown as text.
   */
  keys: readonly string[];
  name: string;
  hasEvent: boolean;
  onOpen: () => void;
}

/** The event half of a row. */
export function EventPill({ mapping, command, isKeyboard, keys, name, hasEvent, onOpen }: EventPillProps) {
  const t = useT();
  const commandMeta = useCommandMeta();
  // `??` keeps a stored 0; only an unset duration takes the default.
  const holdMs = mapping.keyboardDurationMs ?? DEFAULT_HOLD_MS;
  // Without keys a hold time would mean nothing, so the line asks for a key instead.
  const keyMeta = () => (keys.length ? t('Hold {ms} ms', { ms: holdMs }) : t('Pick a key'));
  return (
    <RulePill
      name={keys.length ? <Keys keys={keys} /> : name}
      nameLook={hasEvent ? undefined : 'missing'}
      meta={isKeyboard ? keyMeta() : commandMeta(mapping, command)}
      off={!mapping.enabled}
      title={isKeyboard ? t('Edit keybind') : t('Edit event')}
      onOpen={onOpen}
    />
  );
}

/** Summarises a command's parameters, repeats and delay. */
function useCommandMeta() {
  const t = useT();
  const tCatalog = useTCatalog();
  const figures = useNumberFormat();
  // Returns a function because hooks can't be called conditionally, while `EventPill` needs this
  // text only for games without keyboard control.
  return (mapping: TriggerMapping, command: GameCommand | undefined): string => {
    if (!command) return t('Pick what happens');
    // The defaults add no part below: one firing and no delay go without saying.
    const { recurrence = 1, delayMs = 0, commandParams } = mapping;
    const pool = poolOf(mapping);
    // A pool takes the place of the parameters, since these belong to the rule's single command.
    // With 3 repeats and 1500 ms, the parts end in "fires 3×" and "1.5 s delay".
    const parts = [
      ...(pool ? [poolWords(pool, t)] : paramSummary(command, commandParams, tCatalog)),
      ...(recurrence > 1 ? [t('fires {count}×', { count: figures(recurrence) })] : []),
      ...(delayMs > 0 ? [t('{seconds} s delay', { seconds: figures(delayMs / 1000) })] : []),
    ];
    // With no parts the join gives an empty string, so the category is shown, or "Event" if there
    // is none.
    return parts.join(' · ') || (command.category ? tCatalog(command.category) : t('Event'));
  };
}
