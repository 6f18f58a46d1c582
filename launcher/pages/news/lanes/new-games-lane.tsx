/*
 * Draws the panel of new games: a heading with a count, the games or a message in their place, and
 * a footer that leads to the whole catalogue. Games splits its list into a few featured rows and
 * the earlier ones, and adds a block for new games that the board already shows. Rows take dates,
 * access and click handlers from the news env, not from props. After each render useFitted hands
 * the section to fitNewGames, and the marks on the inner elements tell the fitting which is which.
 */
import { useId } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt, squareArt } from '#launcher/kit/art/game-art.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { shortName } from '../feed/names.ts';
import { createdAt, NEW_GAME_DAYS } from '../feed/new-games.ts';
import { fitNewGames } from '../fit/fit-lanes.ts';
import { mark } from '../fit/marks.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { GameAction, GameName, OwnStatus, TextLink } from '../parts/controls.tsx';
import { useNewsEnv } from '../parts/env.ts';
import { LaneState } from '../parts/states.tsx';
import panel from '../parts/surfaces.module.css';
import { Count, Meta, NewMark } from '../parts/text.tsx';
import styles from './lanes.module.css';

/**
 * The split point for both lists. Five games give two featured rows and three under the caption
 * "Earlier"; with two or fewer the caption is left out.
 */
const FEATURED = 2;

interface Props {
  /** Offline, and no catalogue is known. */
  isOffline: boolean;
  games: readonly CatalogGame[];
  /** New games too, but they have a card on the board. */
  onBoard: readonly CatalogGame[];
  /**
   * Shown as given and not worked out from the two lists. Zero hides the badge in the heading as
   * well as the count in the footer.
   */
  recentCount: number;
  onBrowseGames: () => void;
}

/**
 * A known game in either list wins over isOffline, so the offline message appears only when there
 * is nothing at all to show. Online with both lists empty gives the "No new games yet" message.
 */
export function NewGamesLane({ isOffline, games, onBoard, recentCount, onBrowseGames }: Props) {
  const t = useT();
  const titleId = useId();
  // The ref sits on the section, which stays in place in all three states. The pass therefore also
  // runs while a message is shown and none of the marks from Games exist.
  const { ref } = useFitted(fitNewGames);
  return (
    <section ref={ref} className={cx(panel.panel, styles.games)} aria-labelledby={titleId}>
      <header className={panel.head}>
        <h2 id={titleId}>{t('New games')}</h2>
        {recentCount > 0 && <Count>{recentCount}</Count>}
      </header>
      {games.length || onBoard.length ? (
        <Games games={games} onBoard={onBoard} />
      ) : isOffline ? (
        <LaneState
          icon="wifi"
          title={t("You're offline")}
          text={t("New games load when you're back online.")}
        />
      ) : (
        <LaneState
          icon="game"
          title={t('No new games yet')}
          text={t('Games that join Kelvori show up here.')}
        />
      )}
      <footer className={panel.foot}>
        <small>
          {recentCount > 0 && t('{count} in {days} days', { count: recentCount, days: NEW_GAME_DAYS })}
        </small>
        <TextLink onClick={onBrowseGames}>{t('Browse all games')}</TextLink>
      </footer>
    </section>
  );
}

/**
 * The list marked game-list and the gap are rendered even when no game is left for the list, so
 * the fitting finds both whenever Games is mounted. The on-board block is there only if onBoard
 * has games.
 */
function Games({ games, onBoard }: Pick<Props, 'games' | 'onBoard'>) {
  const t = useT();
  const { dates } = useNewsEnv();
  return (
    <>
      {games.length > 0 && (
        <ul className={styles.featured}>
          {games.slice(0, FEATURED).map((game) => (
            <li key={game.id}>
              <PosterButton game={game} />
              <div>
                <GameName game={game} />
                <Meta>
                  <NewMark of={game} />
                  {t('Added {date}', { date: dates.day(createdAt(game)) })}
                </Meta>
              </div>
              <GameAction game={game} />
            </li>
          ))}
        </ul>
      )}
      {games.length > FEATURED && <h3 className={panel.caption}>{t('Earlier')}</h3>}
      <ul className={styles.gameList} {...mark('game-list')}>
        {games.slice(FEATURED).map((game) => (
          <li key={game.id}>
            <PosterButton game={game} />
            <div>
              <GameName game={game} />
              <Meta>
                <NewMark of={game} />
                <span>{dates.day(createdAt(game))}</span>
                <OwnStatus game={game} />
              </Meta>
            </div>
            <GameAction game={game} />
          </li>
        ))}
      </ul>
      {onBoard.length > 0 && <OnBoard games={onBoard} />}
      <div className={styles.gap} {...mark('gap')} />
    </>
  );
}

/**
 * Opens the same page as GameName. The label names the button whatever Art draws inside it.
 */
function PosterButton({ game }: { game: CatalogGame }) {
  const { onOpenGame } = useNewsEnv();
  return (
    // The name beside it is the tab stop.
    <button
      type="button"
      className={styles.poster}
      aria-label={game.name}
      tabIndex={-1}
      onClick={() => onOpenGame(game)}
    >
      <Art src={posterArt(game)} name={game.name} />
    </button>
  );
}

/** Has a small and a large form; the fitting chooses. */
function OnBoard({ games }: { games: readonly CatalogGame[] }) {
  // Both forms are in the DOM together and are built from the same games, so a change to one
  // usually needs its counterpart in the other. The paragraph only counts the games and shows
  // their art; the block after it has a button for each of them.
  const t = useT();
  const { onOpenGame } = useNewsEnv();
  return (
    <div className={styles.onBoard} {...mark('on-board')}>
      <p>
        <span>
          {games.map((game) => (
            <Art key={game.id} src={squareArt(game)} name={game.name} />
          ))}
        </span>
        {tCount(
          games.length,
          '{count} more new game has updates in Game updates',
          '{count} more new games have updates in Game updates',
        )}
      </p>
      <div>
        <h3 className={panel.caption}>{t('Also new · updated on the board')}</h3>
        {games.map((game) => (
          <button key={game.id} type="button" onClick={() => onOpenGame(game)}>
            <Art src={squareArt(game)} name={game.name} />
            <span className="ellipsis">{shortName(game.name)}</span>
          </button>
        ))}
      </div>
    </div>
  );
}
