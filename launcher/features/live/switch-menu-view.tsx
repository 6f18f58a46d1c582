/*
 * Draws the dialog in which the streamer picks the game for gifts. The typed query narrows the
 * games, the measured room limits how many of the matches become rows, and the foot tells how many
 * were cut off. The search text is the only state set here; which game is current and whether a
 * stream runs come in as props, and a pick goes out through `onPick` without closing anything. The
 * owner does that.
 */
import type { CSSProperties } from 'react';
import { useRef, useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { cycleTab, focusOn } from '#launcher/kit/layers/focus.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import styles from './switch-menu.module.css';
import type { MenuDirection } from './use-menu-room.ts';
import { useMenuRoom } from './use-menu-room.ts';

export interface SwitchMenuRow {
  id: string;
  name: string;
  art: string | null | undefined;
  /** Its mod answers. */
  running: boolean;
}

export interface SwitchMenuProps {
  games: readonly SwitchMenuRow[];
  /**
   * Null marks no row, as during a session that has no game yet.
   */
  currentId: string | null;
  /** The current game gets the gifts of a running stream. */
  isLive: boolean;
  /** A stream runs, or is being started. */
  inSession: boolean;
  /** Which edge of its anchor the menu lines up with. */
  align: 'left' | 'right';
  direction: MenuDirection;
  onPick: (gameId: string) => void;
  onBrowse: () => void;
}

export function SwitchMenuView(props: SwitchMenuProps) {
  const { games, currentId, align, direction, onPick, onBrowse } = props;
  const t = useT();
  const menu = useRef<HTMLDivElement>(null);
  const search = useFocusOnMount<HTMLInputElement>();
  const [query, setQuery] = useState('');
  // `capacity` is the number of rows that fit. The other two go to the stylesheet as pixel
  // lengths.
  const { capacity, arrow, excess } = useMenuRoom(menu, direction);
  // Blanks alone count as no search: every name includes the empty string, so all games match.
  const wanted = query.trim().toLowerCase();
  const matches = games.filter(({ name }) => name.toLowerCase().includes(wanted));
  const shown = matches.slice(0, capacity);
  // With 12 matches and a capacity of 8, the first 8 are shown and the foot says "+4 more". The
  // cut keeps the order of `games`, so whatever the caller puts first stays visible longest.
  const hidden = matches.length - shown.length;
  return (
    <div
      ref={menu}
      role="dialog"
      aria-label={t('Switch live game')}
      className={styles.menu}
      style={{ '--arrow': `${arrow}px`, '--excess': `${excess}px` } as CSSProperties}
      data-align={align}
      data-direction={direction}
      onKeyDown={(event) => {
        // Keeps Tab going round inside the dialog.
        if (event.key === 'Tab') cycleTab(event.nativeEvent, event.currentTarget);
        // A slash typed in the search field is part of the query; anywhere else in the dialog it
        // is the shortcut to that field.
        if (event.key !== '/' || document.activeElement === search.current) return;
        // Without this the slash itself would land in the field that has just been focused.
        event.preventDefault();
        focusOn(search.current);
      }}
    >
      <div className={styles.head}>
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
      </div>
      <ul>
        {shown.map((game) => (
          <li key={game.id}>
            <GameButton {...props} game={game} isCurrent={game.id === currentId} onPick={onPick} />
          </li>
        ))}
      </ul>
      {!shown.length && (
        <p role="status" className={styles.none}>
          {t('No games match “{query}”', { query: query.trim() })}
        </p>
      )}
      <div className={styles.foot}>
        <span className="ellipsis">
          {hidden > 0
            ? t('+{count} more · search to find them', { count: hidden })
            : tCount(games.length, '{count} game in your library', '{count} games in your library')}
        </span>
        <button type="button" onClick={onBrowse}>
          {t('Browse all games')}
          <CxIcon name="right" size={14} />
        </button>
      </div>
    </div>
  );
}

/**
 * The menu spreads all its props into each row; these three are the ones a row needs from it.
 */
interface GameButtonProps extends Pick<SwitchMenuProps, 'isLive' | 'inSession' | 'onPick'> {
  game: SwitchMenuRow;
  isCurrent: boolean;
}

/**
 * The current row reads "LIVE" or "Selected", depending on `isLive`. The others offer "Switch to
 * this" during a session and "Make live" outside one. The current row stays clickable, since the
 * game may be shown as chosen while no session sends to it yet. The `|| undefined` makes React
 * leave the attribute out, where false would be written as "false".
 */
function GameButton({ game, isCurrent, isLive, inSession, onPick }: GameButtonProps) {
  const t = useT();
  return (
    <button
      type="button"
      aria-current={isCurrent || undefined}
      data-live={(isCurrent && isLive) || undefined}
      onClick={() => onPick(game.id)}
    >
      <Art src={game.art} name={game.name} className={styles.art} />
      <span className={styles.name}>
        <b className="ellipsis" title={game.name}>
          {game.name}
        </b>
        {game.running && (
          <small className="ellipsis">
            <i className={styles.dot} />
            {t('Game running · mod connected')}
          </small>
        )}
      </span>
      <em>
        {isCurrent && (isLive ? <i className={styles.dot} /> : <CxIcon name="check" size={15} />)}
        {isCurrent ? (isLive ? t('LIVE') : t('Selected')) : inSession ? t('Switch to this') : t('Make live')}
      </em>
    </button>
  );
}
