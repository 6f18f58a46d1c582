/*
 * Assembles the environment that the news components read: search text, dates, posters, game
 * access and the callbacks. Everything is gathered in one memoised object, so its identity changes
 * only when one of its inputs does.
 */
import { useMemo } from 'react';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { lockedStatus } from '#launcher/features/catalogue/locked-status.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { useLocale } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { createDates } from '../feed/dates.ts';
import { pickPosters } from '../feed/new-games.ts';
import type { Feed } from '../feed/use-feed.ts';
import type { GameAccess, NewsEnv } from '../parts/env.ts';

interface Inputs extends Pick<NewsEnv, 'q' | 'now' | 'baseline' | 'onOpenGame' | 'onRead'> {
  onAddGame: (game: CatalogGame) => Promise<void>;
}

export function useEnv({ games, ownedIds }: Feed, inputs: Inputs): NewsEnv {
  const { q, now, baseline, onRead } = inputs;
  const locale = useLocale();
  const liveGameId = useLiveGame().targetId;
  const { adding: addingIds, add } = useAddFlow(inputs.onAddGame, 'toast');
  // Keeps one identity across renders, so a new function from the parent doesn't rebuild the
  // environment. `onRead` is not wrapped like this and goes into the dependencies as it comes, so
  // an unstable one would rebuild it on every render.
  const onOpenGame = useStableCallback(inputs.onOpenGame);
  const dates = useMemo(() => createDates(locale, now), [locale, now]);

  return useMemo(() => {
    function access(game: CatalogGame): GameAccess {
      // Ownership is tested first, so a game the user already has is never reported as locked.
      if (ownedIds.has(game.id)) return { kind: 'owned' };
      const lock = lockedStatus(game);
      return lock ? { kind: 'locked', label: lock.label } : { kind: 'add' };
    }
    const posters = pickPosters(games, ownedIds);
    return { q, now, dates, baseline, liveGameId, posters, access, addingIds, add, onOpenGame, onRead };
  }, [q, now, dates, baseline, liveGameId, games, ownedIds, addingIds, add, onOpenGame, onRead]);
}
