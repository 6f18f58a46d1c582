/*
 * Lays out the news page as the team lane, the board passed as children, and the new games lane,
 * with tabs above that choose a side. It fetches nothing: the feed's parts are handed down to the
 * lanes, and the chosen side is owned by the parent and changed through `onSide`. Both lanes are
 * rendered whatever the side is. The choice and the search state reach the style sheet only as
 * data attributes on the outer element.
 */
import type { ReactNode } from 'react';
import { TabList } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { isUnseenGame } from '../feed/last-visit.ts';
import type { Feed } from '../feed/use-feed.ts';
import { NewGamesLane } from '../lanes/new-games-lane.tsx';
import { TeamLane } from '../lanes/team-lane.tsx';
import { useNewsEnv } from '../parts/env.ts';
import { Dot } from '../parts/text.tsx';
import styles from './shell.module.css';

export type Side = 'team' | 'games';

interface Props {
  /**
   * The games lane is told it is offline only if there is no connection and `feed.games` is empty,
   * so games that are already loaded outweigh a lost connection.
   */
  feed: Feed;
  laneGames: readonly CatalogGame[];
  onBoard: readonly CatalogGame[];
  /** The lane that a narrow window shows. */
  side: Side;
  onSide: (side: Side) => void;
  onBrowseGames: () => void;
  /** The board. */
  children: ReactNode;
}

/** The board between its two side lanes. The style sheet says which of them a window has room for. */
export function Lanes({ feed, laneGames, onBoard, side, onSide, onBrowseGames, children }: Props) {
  const t = useT();
  const { q, baseline } = useNewsEnv();
  const { postsState, posts, releasesState, appReleases, newGames } = feed;
  // The tab's dot and its number have separate sources. The dot compares the lane's games with the
  // baseline, while the number is the feed's `recentCount`, where a zero becomes undefined so that
  // no count is passed. One can therefore appear without the other.
  const hasUnseenGame = laneGames.some((game) => isUnseenGame(game, baseline));
  return (
    <div className={styles.lanes} data-side={side} data-searching={q !== '' || undefined}>
      <div className={styles.sideTabs}>
        <TabList<Side>
          label={t('Side panel')}
          tabs={[
            { id: 'team', label: t('Team & app') },
            {
              id: 'games',
              label: (
                <>
                  {hasUnseenGame && <Dot tone="new" />}
                  {t('New games')}{' '}
                </>
              ),
              count: newGames.recentCount || undefined,
            },
          ]}
          active={side}
          onChange={onSide}
        />
      </div>
      <div className={styles.teamLane}>
        <TeamLane
          postsState={postsState}
          posts={posts}
          releasesState={releasesState}
          appReleases={appReleases}
        />
      </div>
      {children}
      <div className={styles.gamesLane}>
        <NewGamesLane
          isOffline={!feed.isOnline && !feed.games.length}
          games={laneGames}
          onBoard={onBoard}
          recentCount={newGames.recentCount}
          onBrowseGames={onBrowseGames}
        />
      </div>
    </div>
  );
}
