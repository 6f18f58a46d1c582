import type { ReactNode } from 'react';
import { createContext, useMemo } from 'react';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import type { ActivityEntry } from './activity-list.ts';
import type { Fired, GameRules } from './fired.ts';
import { firedFor, lookupRows } from './fired.ts';

interface ActivityLookup {
  fired: (entry: ActivityEntry, action: ParsedActivity) => Fired | null;
  gift: (name: string) => Gift | undefined;
}

export const ActivityContext = createContext<ActivityLookup>({ fired: () => null, gift: () => undefined });

interface Props extends GameRules {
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
    const rows = lookupRows({ mappings, commands, gifts, isKeyboard }, { t, tCatalog, drawsAtRandom });
    const byName = new Map(gifts.map((gift) => [gift.name.toLowerCase(), gift]));
    return {
      fired: ({ trigger, routedGameId }, action) =>
        gameId && routedGameId === gameId ? firedFor(trigger, action, rows) : null,
      gift: (name) => byName.get(name.toLowerCase()),
    };
  }, [gameId, mappings, commands, gifts, isKeyboard, t, tCatalog, drawsAtRandom]);
  return <ActivityContext value={lookup}>{children}</ActivityContext>;
}
