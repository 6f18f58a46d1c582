import { useMemo } from 'react';
import {
  commandName,
  giftOf,
  keysOf,
  poolOf,
  useTriggerName,
} from '#launcher/features/rules/mapping-words.ts';
import { useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { TriggerMapping, TriggerType } from '#shared/rules/trigger-mapping.ts';

/** Another gift event that fires a command. */
export interface CommandUse {
  id: string;
  name: string;
  trigger: TriggerType;
  gift: Gift | undefined;
  /** The command is one of its random events. */
  random: boolean;
}

export const chordText = (keys: readonly string[]): string => keys.join(' + ').toUpperCase();

interface Options {
  mappings: readonly TriggerMapping[];
  ownId: string | null;
  gifts: readonly Gift[];
  commands: readonly GameCommand[];
}

/** Which gifts and commands the game's other gift events use already. */
export function useOtherRules({ mappings, ownId, gifts, commands }: Options) {
  const tCatalog = useTCatalog();
  const triggerName = useTriggerName();
  return useMemo(() => {
    const giftsById = new Map(gifts.map((gift) => [gift.id, gift]));
    const usedGifts = new Map<string, string | null>();
    const uses = new Map<string, CommandUse[]>();
    for (const mapping of mappings) {
      const { id, trigger, giftId, commandId, eventPool } = mapping;
      if (id === ownId) continue;
      if (trigger === 'gift' && giftId && !usedGifts.has(giftId)) {
        const command = commands.find((candidate) => candidate.id === commandId);
        usedGifts.set(
          giftId,
          chordText(keysOf(mapping)) || (command ? commandName(command, tCatalog) : null),
        );
      }
      const gift = giftOf(mapping, giftsById);
      const random = poolOf(mapping) !== null;
      const fired = random ? (eventPool?.events.map((event) => event.commandId) ?? []) : [commandId];
      const use = { id, name: triggerName(mapping, gift), trigger, gift, random };
      for (const firedId of new Set(fired))
        if (firedId) uses.set(firedId, [...(uses.get(firedId) ?? []), use]);
    }
    return { usedGifts, uses };
  }, [mappings, ownId, gifts, commands, tCatalog, triggerName]);
}
