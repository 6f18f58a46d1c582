/*
 * Joins the catalogue with the streamer's own games, and builds the one object through which pages
 * read the account and act on the shell. The result of useLibrary goes into useShell, whose
 * navigation all runs through show and ends in setView. Opening a game also starts loading its
 * data before the page is drawn.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useMemo, useTransition } from 'react';
import { primaryLiveIdentity, refreshAccount } from '#launcher/data/account.ts';
import type { AppView, PageView } from '#launcher/data/app-view.ts';
import {
  gameCommandOpts,
  useAddUserGame,
  useGames,
  useRemoveUserGame,
  useUserGames,
} from '#launcher/data/games.ts';
import { triggerMappingOpts } from '#launcher/data/mappings.ts';
import { isLocked } from '#launcher/features/catalogue/catalogue-filter.ts';
import { localizedRegion } from '#launcher/features/identity/country-name.ts';
import { publishedMarketsToTikTokRegions } from '#launcher/features/identity/tiktok-regions.ts';
import { useLocale } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { forgetFailedLoads } from '../lazy-page.tsx';
import type { AccountSnapshot, ShellForPages } from './page-row.ts';

/** The streamer's games, in the order of their library. */
export function useLibrary() {
  const { data: games } = useGames();
  const { data: userGames } = useUserGames();
  return useMemo(() => {
    const known = new Map(games.map((game) => [game.id, game]));
    // Sorting works in place, so a copy keeps the cached query data as it was.
    const entries = [...userGames].sort((a, b) => a.sortOrder - b.sortOrder);
    // An entry whose game is missing from the catalogue drops out here, yet its id stays in
    // libraryIds. With entries a and b and only a known, libraryIds has two ids and libraryGames
    // one game.
    const libraryGames = entries.flatMap(({ gameId }) => known.get(gameId) ?? []);
    return {
      games,
      libraryIds: new Set(entries.map(({ gameId }) => gameId)) as ReadonlySet<string>,
      /** The ones that gifts can go to. */
      playableGames: libraryGames.filter((game) => !isLocked(game)),
    };
  }, [games, userGames]);
}

interface Options {
  account: AccountSnapshot;
  library: ReturnType<typeof useLibrary>;
  setView: (view: AppView) => void;
}

/** What the shell does for its pages. */
export function useShell({ account, library, setView }: Options) {
  const queryClient = useQueryClient();
  const [isNavigating, startNavigation] = useTransition();
  const { mutateAsync: add } = useAddUserGame();
  const { mutateAsync: remove } = useRemoveUserGame();
  const { libraryIds } = library;
  const locale = useLocale();

  // The present page stays until the next one can be drawn.
  const show = useCallback(
    (view: PageView) => {
      forgetFailedLoads();
      // isNavigating is true for as long as this transition is pending.
      startNavigation(() => setView(view));
    },
    [setView],
  );

  // The object keeps its identity until one of the dependencies changes, so pages can use it in
  // their own dependency lists.
  const shell = useMemo((): ShellForPages => {
    // With no identity the handle is null and the platform falls back to 'tiktok'.
    const identity = primaryLiveIdentity(account.liveIdentities);
    const regions = publishedMarketsToTikTokRegions(account.giftSettings?.availableMarkets ?? []);
    const openGame = (game: CatalogGame) => {
      void queryClient.prefetchQuery(gameCommandOpts.list(game.id));
      // Trigger mappings are fetched ahead only for games in the library. Neither prefetch is
      // awaited, and prefetchQuery doesn't reject, so a failed one can't hold up the navigation.
      if (libraryIds.has(game.id)) void queryClient.prefetchQuery(triggerMappingOpts.list(game.id));
      show({ kind: 'game-info', game });
    };
    return {
      account,
      handle: identity?.handle ?? null,
      platform: identity?.platform ?? 'tiktok',
      libraryIds,
      giftRegions: regions.map((region) => localizedRegion(region, locale)),
      show,
      showPage: (kind) => show({ kind }),
      openGame,
      // Waits for the mutation but drops its result; a failure still rejects towards the caller.
      addGame: async (game) => void (await add(game.id)),
      removeGame: remove,
      refreshAccount: () => void refreshAccount(),
    };
  }, [account, libraryIds, locale, queryClient, show, add, remove]);

  return { shell, isNavigating };
}
