import { useCallback } from 'react';
import type { Translate, TranslateCatalog } from '#launcher/kit/text.ts';
import { useT, useTCatalog, useTGift } from '#launcher/kit/text.ts';
import type { GameCommand, Gift } from '#shared/games/catalogue.ts';
import { EVENT_POOL_LIMITS } from '#shared/rules/event-pool.ts';
import { parseKeys } from '#shared/rules/key-chord.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { commandFields, paramOf, parseParams } from '../pickers/commands/command-params.ts';

/** The words for a gift event, the same wherever one is named. */
export function useTriggerName(): (mapping: TriggerMapping, gift: Gift | undefined) => string {
  const t = useT();
  const tGift = useTGift();
  return useCallback(
    (mapping, gift) => {
      switch (mapping.trigger) {
        case 'gift':
          if (gift) return tGift(gift.name);
          // The platform no longer has it, so nobody can send it.
          return mapping.giftId ? t('Unavailable') : t('Any Gift');
        case 'like':
          return t('Likes');
        case 'follower':
          return t('New follower');
        case 'share':
          return t('Share');
        case 'chat_command':
          // To the letter: only the whole message sets it off.
          return mapping.chatCommand?.trim() || t('Chat Command');
        default:
          return t('Subscribe');
      }
    },
    [t, tGift],
  );
}

/** The gift whose arrival sets the rule off; none for any gift. */
export const giftOf = ({ trigger, giftId }: TriggerMapping, gifts: ReadonlyMap<string, Gift>) =>
  trigger === 'gift' && giftId ? gifts.get(giftId) : undefined;

/** Keys as they are read: "ctrl", "F5". */
export const keysOf = ({ keyboardKeys }: TriggerMapping): string[] =>
  parseKeys(keyboardKeys, { keepsCase: true });

interface RuleLookups {
  giftsById: ReadonlyMap<string, Gift>;
  commandsById: ReadonlyMap<string, GameCommand>;
  /** The game takes keys instead of commands. */
  isKeyboard: boolean;
}

/** What viewers do, and what happens then. */
export function useDescribe({ giftsById, commandsById, isKeyboard }: RuleLookups) {
  const t = useT();
  const tCatalog = useTCatalog();
  const triggerName = useTriggerName();
  return useCallback(
    (mapping: TriggerMapping): string => {
      const command = commandsById.get(mapping.commandId ?? '');
      const event = isKeyboard
        ? keysOf(mapping).join(' + ') || t('No keybind')
        : command
          ? commandName(command, tCatalog)
          : t('No event');
      return `${triggerName(mapping, giftOf(mapping, giftsById))} → ${event}`;
    },
    [t, tCatalog, triggerName, giftsById, commandsById, isKeyboard],
  );
}

/** What a rule sets off, in a word or two. */
export function noticeWords(
  mapping: TriggerMapping,
  command: GameCommand | undefined,
  sound: { originalName: string } | undefined,
  tCatalog: TranslateCatalog,
): string | null {
  if (command) return commandName(command, tCatalog);
  return keysOf(mapping).join(' + ') || (sound?.originalName ?? null);
}

export function useDescribeNoticeMapping(
  mappings: readonly TriggerMapping[],
  commandsById: ReadonlyMap<string, GameCommand>,
  soundsById: ReadonlyMap<string, { originalName: string }>,
) {
  const tCatalog = useTCatalog();
  return useCallback(
    (mappingId: string): string | null => {
      const mapping = mappings.find(({ id }) => id === mappingId);
      if (!mapping) return null;
      const command = commandsById.get(mapping.commandId ?? '');
      return noticeWords(mapping, command, soundsById.get(mapping.audioUploadId ?? ''), tCatalog);
    },
    [mappings, commandsById, soundsById, tCatalog],
  );
}

export const commandName = ({ name, code }: GameCommand, tCatalog: TranslateCatalog): string =>
  name ? tCatalog(name) : code;

/** Only TikTok's gifts differ from country to country. */
export const isUnavailableGift = (
  { platform = 'tiktok', trigger, giftId }: TriggerMapping,
  gift: Gift | undefined,
): boolean =>
  platform === 'tiktok' && trigger === 'gift' && Boolean(giftId) && gift?.availability === 'unavailable';

const SUMMARY_LENGTH = 2;

/** The parameters that say most about an event. A text with placeholders says nothing by itself. */
export function paramSummary(
  command: GameCommand,
  commandParams: string | null | undefined,
  tCatalog: TranslateCatalog,
): string[] {
  const params = parseParams(commandParams);
  return commandFields(command)
    .flatMap(({ name, type, defaultValue, options, ui }) => {
      const value = paramOf(params, name) ?? defaultValue;
      if (!value || type === 'boolean') return [];
      const option = options?.find((candidate) => candidate.value === value);
      if (option) return [tCatalog(option.label)];
      if (type === 'number') return [ui?.suffix ? `${value} ${tCatalog(ui.suffix)}` : value];
      return value.includes('{') ? [] : [value];
    })
    .slice(0, SUMMARY_LENGTH);
}

/** How many events the rule draws from how many; null when nothing is random. */
export function poolOf({ eventPool }: TriggerMapping): { pick: number; total: number } | null {
  const total = eventPool?.events.length ?? 0;
  if (!eventPool || total < EVENT_POOL_LIMITS.events.min) return null;
  return { pick: Math.min(eventPool.pick, total - 1), total };
}

export const poolWords = ({ pick, total }: { pick: number; total: number }, t: Translate): string =>
  pick === 1 ? t('random · 1 of {total}', { total }) : t('random · from {total}', { total });
