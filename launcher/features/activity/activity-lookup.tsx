import type { ReactNode } from 'react';
import { createContext, useMemo } from 'react';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import { commandName } from '../rules/mapping-words.ts';
import type { ActivityEntry } from './activity-list.ts';
import type { Fired, GameRules } from './fired.ts';
import { firedFor, lookupRows } from './fired.ts';

interface ActivityLookup {
  fired: (entry: ActivityEntry, action: ParsedActivity) => Fired | null;
  gift: (entry: ActivityEntry) => Gift | undefined;
  /** How the streamer knows a command; its code where the game has no other name for it. */
  commandName: (code: string) => string;
}

export const ActivityContext = createContext<ActivityLookup>({
  fired: () => null,
  gift: () => undefined,
  commandName: (code) => code,
});

interface Props extends GameRules {
  gifts: readonly Gift[];
  /** Only what arrived while gifts went to this game is said to have fired. Null: nothing is. */
  gameId: string | null;
  children: ReactNode;
}

/** One lookup for all rows below it. Its lists must be stable, or every row renders again. */
export function ActivityLookupProvider({ gameId, mappings, commands, gifts, isKeyboard, children }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  const drawsAtRandom = useFeatureFlag('mappings.random-events');
  const lookup = useMemo((): ActivityLookup => {
    const rows = lookupRows({ mappings, commands, isKeyboard }, { t, tCatalog, drawsAtRandom });
    const giftsById = new Map(gifts.map((gift) => [gift.id, gift]));
    const commandsByCode = new Map(commands.map((command) => [command.code, command]));
    return {
      fired: (entry, action) =>
        gameId && entry.routedGameId === gameId ? firedFor(entry, action, rows) : null,
      gift: ({ giftId = '' }) => giftsById.get(giftId),
      commandName(code) {
        const command = commandsByCode.get(code);
        return command ? commandName(command, tCatalog) : code;
      },
    };
  }, [gameId, mappings, commands, gifts, isKeyboard, t, tCatalog, drawsAtRandom]);
  return <ActivityContext value={lookup}>{children}</ActivityContext>;
}
