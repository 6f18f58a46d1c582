/*
 * Joins the news, changelog, catalogue and library queries with the online state into one object.
 * The lists are rebuilt when their data or `now` changes, so a caller that passes a new `now` on
 * every render defeats the memo. News and changelogs have separate states, so one can fail while
 * the other is shown.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGames, useUserGames } from '#launcher/data/games.ts';
import { useChangelogs, useNews } from '#launcher/data/media.ts';
import { useOnline } from '#launcher/data/online.ts';
import type { FeedState } from './feed.ts';
import { buildEverything, buildPosts, buildReleases } from './feed.ts';
import { pickNewGames } from './new-games.ts';

/** What has loaded once stays on screen, whatever becomes of a refresh. */
function feedState({ data, isError }: UseQueryResult, isOnline: boolean): FeedState {
  // Data is checked first, so a loaded list stays ready offline or after a failed refresh. An
  // empty array is truthy and counts as loaded too.
  if (data) return 'ready';
  if (!isOnline) return 'offline';
  return isError ? 'error' : 'loading';
}

export type Feed = ReturnType<typeof useFeed>;

/** Everything that the page lists, newest first. Waits for the catalogue and the library, not for the news. */
export function useFeed(now: number) {
  const news = useNews();
  const changelogs = useChangelogs();
  const games = useGames().data;
  const library = useUserGames().data;
  const isOnline = useOnline();

  const lists = useMemo(() => {
    const posts = buildPosts(news.data ?? []);
    const releases = buildReleases(changelogs.data ?? [], games);
    return {
      posts,
      gameReleases: releases.filter(({ game }) => game),
      appReleases: releases.filter(({ game }) => !game),
      everything: buildEverything(posts, releases),
      newGames: pickNewGames(games, now),
    };
  }, [news.data, changelogs.data, games, now]);

  return {
    ...lists,
    games,
    ownedIds: useMemo<ReadonlySet<string>>(() => new Set(library.map(({ gameId }) => gameId)), [library]),
    isOnline,
    postsState: feedState(news, isOnline),
    releasesState: feedState(changelogs, isOnline),
    // Refetches both, even if only one has failed; a list that already has data stays ready
    // meanwhile.
    retry(): void {
      void news.refetch();
      void changelogs.refetch();
    },
  };
}
