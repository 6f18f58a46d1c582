/*
 * Draws the game switcher for the page: the current game as an icon and name, with a popover of
 * selectable games. The component is controlled, so choosing a row only passes that game's id to
 * `onChange`, and the new choice shows once the parent sends a new `value`. `useMenu` holds the
 * open state; the popover is mounted only while it supplies an anchor.
 */
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './game-picker.module.css';

interface Props {
  games: readonly CatalogGame[];
  /**
   * The ticked row is found by comparing ids, not object references, so `value` may be a different
   * object from the one in `games`.
   */
  value: CatalogGame;
  liveGameId: string | undefined;
  /** The games that have events. */
  profileGameIds: readonly string[];
  onChange: (gameId: string) => void;
}

/**
 * Used for both the closed picker and the menu rows, so the two always show the same art.
 */
const GameIcon = ({ game }: { game: CatalogGame }) => (
  <Art src={squareArt(game)} name={game.name} className={styles.icon} />
);

export function LuckyGamePicker({ games, value, liveGameId, profileGameIds, onChange }: Props) {
  const t = useT();
  const menu = useMenu();
  // Gives `false` for other games, which React renders as nothing. While `liveGameId` is undefined
  // no id matches, so no pill appears.
  const livePill = ({ id }: CatalogGame) => id === liveGameId && <Pill tone="live">{t('Live now')}</Pill>;
  return (
    <div className={styles.picker}>
      <button
        type="button"
        aria-label={t('Profile game: {game}', { game: value.name })}
        title={value.name}
        {...menu.button()}
      />
      <GameIcon game={value} />
      <strong className="ellipsis" aria-hidden>
        {value.name}
      </strong>
      {livePill(value)}
      <PopIcon name="down" />
      {menu.anchor && (
        <QgPopover
          anchor={menu.anchor}
          label={t('Games in your library')}
          className={styles.menu}
          onClose={menu.close}
        >
          {games.map((game) => (
            <QgMenuItem
              key={game.id}
              icon={<GameIcon game={game} />}
              checked={game.id === value.id}
              note={
                <span className={styles.marks}>
                  {livePill(game)}
                  {profileGameIds.includes(game.id) && (
                    <i role="img" aria-label={t('Has events')} title={t('Has events')} />
                  )}
                </span>
              }
              onClick={menu.choose(() => onChange(game.id))}
            >
              {game.name}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </div>
  );
}
