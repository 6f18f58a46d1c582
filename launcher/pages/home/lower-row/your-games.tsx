/*
 * Pages through the user's games as a row of posters, with the live game first and a tile for
 * adding games at the very end. The track's measured size sets how many posters a page holds and
 * how large they are. Picking "Make live" notes the game for the focus hook before it asks the
 * provider to switch, and the hook restores the focus once the switch has reached the page.
 */
import type { CSSProperties } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { Pager, shownPage } from '#launcher/kit/lists/pager.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { McServerBadge } from '../live-game/server-badge.tsx';
import panel from '../panel.module.css';
import { Panel } from './panel.tsx';
import { fitPosters } from './poster-fit.ts';
import styles from './your-games.module.css';

interface TileProps {
  game: CatalogGame;
  onOpen: () => void;
  onMakeLive: () => void;
}

function GameTile({ game, onOpen, onMakeLive }: TileProps) {
  const t = useT();
  const { isConnected, targetId, switchingTo } = useLiveGame();
  // While switching, the button loses its handler but isn't disabled, since disabling it could
  // drop the keyboard focus.
  const isBusy = game.id === switchingTo;
  const getsGifts = game.id === targetId;
  return (
    <li className={styles.tile} data-game={game.id} data-current={getsGifts || undefined}>
      <button
        type="button"
        className={styles.poster}
        title={game.name}
        aria-label={game.name}
        onClick={onOpen}
      >
        <Art src={posterArt(game)} name={game.name} className={styles.art} />
      </button>
      <McServerBadge game={game} className={styles.badge} />
      {getsGifts ? (
        <span className={styles.chip} data-tone={isConnected ? 'live' : 'ok'}>
          {isConnected ? t('Live') : t('Live game')}
        </span>
      ) : (
        <button
          type="button"
          className={styles.makeLive}
          aria-busy={isBusy || undefined}
          onClick={isBusy ? undefined : onMakeLive}
        >
          {isBusy ? <Spinner /> : <QlIcon name="swap" size={14} />}
          {t('Make live')}
        </button>
      )}
      <span className={styles.name} title={game.name}>
        {game.name}
      </span>
    </li>
  );
}

/** "Make live" removes its own button and moves its tile, perhaps off the page; the focus stays in the row. */
function useFocusAfterPick(track: HTMLElement | null) {
  const { liveGame, isRouted } = useLiveGame();
  // A ref, because noting a pick needs no render of its own.
  const picked = useRef<string | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the button also goes when only the routing changes.
  useLayoutEffect(() => {
    // Waits until the live game is the one that was picked. A switch made elsewhere leaves the
    // focus alone.
    if (!track || !liveGame || picked.current !== liveGame.id) return;
    // Cleared at once, so that a later change of routing doesn't move the focus again.
    picked.current = null;
    const focused = document.activeElement;
    // Removing a focused button drops the focus to the body. If the user has meanwhile moved to
    // something outside the row, it stays there. Otherwise the row's first button takes it.
    if (focused === document.body || track.contains(focused)) track.querySelector('button')?.focus();
  }, [track, liveGame, isRouted]);
  return (gameId: string) => {
    picked.current = gameId;
  };
}

interface Props {
  onOpenGame: (game: CatalogGame) => void;
  onAdd: () => void;
}

export function YourGames({ onOpenGame, onAdd }: Props) {
  const t = useT();
  const { liveGame, libraryGames, setLiveGame } = useLiveGame();
  const [track, setTrack] = useState<HTMLElement | null>(null);
  const [chosenPage, setPage] = useState(0);
  const notePick = useFocusAfterPick(track);
  // Before the track is measured, `fitPosters` answers a width of zero with a default of four
  // posters.
  const { perPage, width, height, gap } = fitPosters(useBoxSize(track));

  // The live game leads even if the library lacks it, and is filtered out of the rest so that no
  // game or React key appears twice.
  const games = [...(liveGame ? [liveGame] : []), ...libraryGames.filter(({ id }) => id !== liveGame?.id)];
  // The extra one is the "Add a game" tile. With four per page, 7 games fill 2 pages, while 8 need
  // a third that holds just that tile.
  const pages = Math.ceil((games.length + 1) / perPage);
  // The number of pages changes with the track's width and the library, so the shown page is
  // worked out on each render instead of relying on the stored choice.
  const page = shownPage(chosenPage, pages);
  const pager = pages > 1 && (
    <Pager
      page={page}
      pages={pages}
      onPage={setPage}
      previousLabel={t('Previous games')}
      nextLabel={t('Next games')}
      className={panel.end}
    />
  );
  function makeLive(gameId: string) {
    // Has to come before the switch: the focus effect looks for this note when the new live game
    // renders.
    notePick(gameId);
    setLiveGame(gameId);
  }

  return (
    <Panel title={t('Your games')} count={games.length} tools={pager}>
      <ul
        ref={setTrack}
        className={styles.track}
        style={{ gridAutoColumns: width, columnGap: gap, '--poster-height': `${height}px` } as CSSProperties}
      >
        {games.slice(page * perPage, (page + 1) * perPage).map((game) => (
          <GameTile
            key={game.id}
            game={game}
            onOpen={() => onOpenGame(game)}
            onMakeLive={() => makeLive(game.id)}
          />
        ))}
        {page === pages - 1 && (
          <li className={styles.tile}>
            <button type="button" className={styles.add} aria-label={t('Add a game')} onClick={onAdd}>
              <QlIcon name="plus" size={26} />
            </button>
            <span className={styles.name}>{t('Add a game')}</span>
          </li>
        )}
      </ul>
    </Panel>
  );
}
