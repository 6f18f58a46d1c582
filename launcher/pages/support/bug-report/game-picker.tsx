/*
 * Lets someone pick the games a report is about, with a button that sums up the choice and opens a
 * list. The parent owns the choice: it comes in as selected, and each change goes out through
 * onChange as a complete list of ids. Ticks and summary follow once the parent passes the new
 * selection back. The only state kept here is whether the list is open, and on which element.
 */
import { useId, useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { Tick } from '#launcher/kit/fields/switch.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { AnchoredLayer } from '#launcher/kit/layers/anchored-layer.tsx';
import { placeMenu } from '#launcher/kit/menu/place-menu.ts';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './game-picker.module.css';

/**
 * Without a game it draws a cross in the same tile style, for the choice that is about no game.
 */
export const GameTile = ({ game }: { game: CatalogGame | undefined }) =>
  game ? (
    <Art src={posterArt(game)} name={game.name} className={styles.tile} />
  ) : (
    <span className={styles.tile}>
      <SupIcon name="x" />
    </span>
  );

interface Props {
  games: readonly CatalogGame[];
  selected: readonly CatalogGame[];
  /**
   * Undefined matches no game, so "Playing now" then appears nowhere.
   */
  liveGameId: string | undefined;
  disabled: boolean;
  /**
   * Receives the whole new selection and not just the change. An empty list means the report is
   * not about a game.
   */
  onChange: (ids: string[]) => void;
}

/** Any number of the library's games. */
export function GamePicker({ games, selected, liveGameId, disabled, onChange }: Props) {
  const t = useT();
  const id = useId();
  // Holds the button itself while the list is open, and null otherwise. The layer needs the
  // element for its place and its width, so no separate open flag is kept.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  // The button names the first game and counts the rest: three picked games read as the first name
  // "+ 2 more". Its "Playing now" pill appears only when a single game is picked.
  const [first, ...others] = selected;
  // A tick adds its id at the end and an untick filters it out. From a and b, ticking c sends a,
  // b, c; unticking a instead sends b alone.
  const ids = selected.map((game) => game.id);
  const playingNow = <Pill tone="ok">{t('Playing now')}</Pill>;

  return (
    <>
      <button
        type="button"
        className={styles.picker}
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        disabled={disabled}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <GameTile game={first} />
        <span className={styles.words}>
          <b className="ellipsis">
            {first && others.length > 0
              ? t('{game} + {count} more', { game: first.name, count: others.length })
              : (first?.name ?? t('Not about a game'))}
          </b>{' '}
          <small>{first ? t('Can attach diagnostics') : t('No diagnostics')}</small>
        </span>
        {first && others.length === 0 && first.id === liveGameId && playingNow}
        <SupIcon name="down" />
      </button>
      {anchor && !disabled && (
        <AnchoredLayer
          anchor={anchor}
          role="dialog"
          label={t('Which game?')}
          className={styles.list}
          style={{ width: anchor.offsetWidth }}
          place={(...where) => placeMenu('left', ...where)}
          firstFocus={(list) => list.querySelector('button')}
          onClose={() => setAnchor(null)}
        >
          <button
            type="button"
            className={styles.option}
            aria-pressed={!first}
            onClick={() => {
              // Clears the selection and closes the list in one go. Ticking a game leaves the list
              // open, so that several can be picked.
              onChange([]);
              setAnchor(null);
            }}
          >
            <GameTile game={undefined} />
            <span className={styles.words}>
              <b>{t('Not about a game')}</b> <small>{t('Sends without diagnostics')}</small>
            </span>
            {!first && <SupIcon name="check" />}
          </button>
          <fieldset>
            <legend>{t('Your games (pick one or more)')}</legend>
            {games.map((game) => (
              <label key={game.id} className={styles.option} htmlFor={`${id}-${game.id}`}>
                <GameTile game={game} />
                <span className={styles.words}>
                  <b className="ellipsis">{game.name}</b>
                </span>
                {game.id === liveGameId && playingNow}
                <Tick
                  id={`${id}-${game.id}`}
                  on={ids.includes(game.id)}
                  onChange={(on) =>
                    onChange(on ? [...ids, game.id] : ids.filter((other) => other !== game.id))
                  }
                />
              </label>
            ))}
          </fieldset>
        </AnchoredLayer>
      )}
    </>
  );
}
