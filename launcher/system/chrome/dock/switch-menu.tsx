/*
 * Lists the games that gifts can go to and reports the one picked. SwitchGameMenu gathers the live
 * game, the library and the connections, and turns them into plain rows with the live game first.
 * SwitchMenuView filters those rows by the search text, then cuts them to the number that fits,
 * which useCapacity measures from the drawn menu. A pick or a wish to browse goes back to
 * SwitchGameMenu, which closes the menu before it acts.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import type { CatalogGame } from '#shared/catalogue.ts';
import { useGameConnection } from '../../../data/game-connection.ts';
import { Art } from '../../../kit/art/art.tsx';
import { posterArt } from '../../../kit/art/game-art.ts';
import { CxIcon } from '../../../kit/icons/chrome-icons.tsx';
import { focusOn } from '../../../kit/layers/focus.ts';
import { tCount, useT } from '../../../kit/text.ts';
import { useFocusOnMount } from '../../../kit/use-focus-on-mount.ts';
import { useLiveGame } from '../../live/live-game-provider.tsx';
import styles from './switch-menu.module.css';

interface Row {
  id: string;
  name: string;
  art: string | null | undefined;
  running: boolean;
}

interface ViewProps {
  games: readonly Row[];
  currentId: string | null;
  /**
   * Turns the current row's label from "Selected" into "LIVE".
   */
  isLive: boolean;
  /**
   * Turns the label of the other rows from "Make live" into "Switch to this". It can be true while
   * isLive is false, as during connecting.
   */
  inSession: boolean;
  align: 'left' | 'right';
  direction: 'down' | 'up';
  onPick: (gameId: string) => void;
  onBrowse: () => void;
}

const MARGIN = 16;
/**
 * Holds even where there is less room, so in a very low window the menu may reach past the edge.
 */
const FEWEST = 3;
/**
 * Stands in for the height of a row when the list is empty and there is none to measure.
 */
const USUAL_ROW = 54;

/** How many rows have room between the menu's anchor and the edge of the window. */
function useCapacity(direction: 'down' | 'up') {
  const ref = useRef<HTMLDivElement>(null);
  // No limit at first, so the first render draws every match. The layout effect sets the real
  // number before the browser paints, so the long list is not seen.
  const [capacity, setCapacity] = useState(Number.POSITIVE_INFINITY);
  useLayoutEffect(() => {
    function measure() {
      const menu = ref.current;
      // The parent element counts as the anchor, so wrapping the menu in another element changes
      // the measurement.
      const anchor = menu?.parentElement?.getBoundingClientRect();
      const list = menu?.querySelector('ul');
      if (!menu || !anchor || !list) return;
      const room = (direction === 'up' ? anchor.top : window.innerHeight - anchor.bottom) - MARGIN;
      const row = (list.querySelector('li')?.offsetHeight ?? USUAL_ROW) + 2;
      // What the menu needs besides its rows, such as the header with the search field and the
      // footer.
      const chrome = menu.offsetHeight - list.offsetHeight;
      // Opening down in a window 800 high from an anchor that ends at 60, the room is 800 - 60 -
      // 16 = 724. With 160 for the rest and rows of 54 + 2, 564 / 56 gives 10 rows.
      setCapacity(Math.max(FEWEST, Math.floor((room - chrome) / row)));
    }
    measure();
    window.addEventListener('resize', measure);
    return () => window.removeEventListener('resize', measure);
  }, [direction]);
  return { ref, capacity };
}

export function SwitchMenuView(props: ViewProps) {
  const { games, currentId, isLive, inSession, align, direction, onPick, onBrowse } = props;
  const t = useT();
  const search = useFocusOnMount<HTMLInputElement>();
  const [query, setQuery] = useState('');
  const { ref, capacity } = useCapacity(direction);
  // An empty search matches every game, since every name includes the empty string.
  const wanted = query.trim().toLowerCase();
  const matches = games.filter(({ name }) => name.toLowerCase().includes(wanted));
  const shown = matches.slice(0, capacity);
  // With 14 matches and room for 10 the footer says "+4 more". Those rows can be reached by a
  // narrower search or a larger window.
  const hidden = matches.length - shown.length;
  return (
    <div
      ref={ref}
      role="dialog"
      aria-label={t('Switch live game')}
      className={styles.menu}
      data-align={align}
      data-direction={direction}
      onKeyDown={(event) => {
        // Inside the search field a slash is ordinary text. Elsewhere it moves the focus there,
        // and preventDefault keeps that same key press from typing a slash into the field.
        if (event.key !== '/' || document.activeElement === search.current) return;
        event.preventDefault();
        focusOn(search.current);
      }}
    >
      <header>
        <b>{t('Which game should gifts go to?')}</b>
        <small>{t('One game at a time. Switching never ends your LIVE.')}</small>
        <label>
          <CxIcon name="search" size={16} />
          <input
            ref={search}
            value={query}
            placeholder={t('Find a game in your library')}
            aria-label={t('Find a game in your library')}
            onChange={({ target }) => setQuery(target.value)}
          />
          <kbd aria-hidden>/</kbd>
        </label>
      </header>
      <ul>
        {shown.map((game) => {
          const isCurrent = game.id === currentId;
          return (
            <li key={game.id}>
              <button
                type="button"
                aria-current={isCurrent || undefined}
                data-live={(isCurrent && isLive) || undefined}
                onClick={() => onPick(game.id)}
              >
                <Art src={game.art} name={game.name} className={styles.art} />
                <span>
                  <b title={game.name}>{game.name}</b>
                  {game.running && <small>{t('Game running · mod connected')}</small>}
                </span>
                <em>
                  {isCurrent
                    ? isLive
                      ? t('LIVE')
                      : t('Selected')
                    : inSession
                      ? t('Switch to this')
                      : t('Make live')}
                </em>
              </button>
            </li>
          );
        })}
      </ul>
      {!shown.length && (
        <p className={styles.none}>{t('No games match “{query}”', { query: query.trim() })}</p>
      )}
      <footer>
        <span>
          {hidden > 0
            ? t('+{count} more · search to find them', { count: hidden })
            : tCount(games.length, '{count} game in your library', '{count} games in your library')}
        </span>
        <button type="button" onClick={onBrowse}>
          {t('Browse all games')}
          <CxIcon name="right" size={14} />
        </button>
      </footer>
    </div>
  );
}

interface Props extends Pick<ViewProps, 'align'> {
  direction?: ViewProps['direction'];
  onClose: () => void;
  onBrowse: () => void;
}

/** Chooses the game that gifts go to, live or not. */
export function SwitchGameMenu({ align, direction = 'down', onClose, onBrowse }: Props) {
  const { liveGame, libraryGames, isConnected, isRouted, live, setLiveGame } = useLiveGame();
  const { connectedGames } = useGameConnection();
  const toRow = (game: CatalogGame): Row => ({
    id: game.id,
    name: game.name,
    art: posterArt(game),
    running: connectedGames.some(({ gameId }) => gameId === game.id),
  });
  // The live game is put in front separately, so it is taken out here; twice in the list it would
  // also give two rows the same key. A live game that is not in the library still gets its row.
  const others = libraryGames.filter(({ id }) => id !== liveGame?.id);
  return (
    <SwitchMenuView
      games={(liveGame ? [liveGame, ...others] : others).map(toRow)}
      currentId={liveGame?.id ?? null}
      isLive={isConnected && isRouted}
      inSession={live.state !== 'disconnected'}
      align={align}
      direction={direction}
      onPick={(gameId) => {
        // Closes first, and also when the pick changes nothing.
        onClose();
        // Picking the current game again does nothing while it is routed. If it is not, the pick
        // sets it once more.
        if (gameId !== liveGame?.id || !isRouted) setLiveGame(gameId);
      }}
      onBrowse={() => {
        onClose();
        onBrowse();
      }}
    />
  );
}
