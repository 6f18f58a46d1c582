/*
 * Shows the streamer's library as a grid of posters with a last tile for adding a game. Pressing a
 * poster passes its id to the home model's choose, which sets the live game; the `game` prop
 * decides which poster is marked as pressed. Both the header button and the last tile call
 * onBrowse.
 */
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { Poster } from '#launcher/kit/art/poster.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './home.module.css';
import type { HomeModel } from './use-home.ts';

interface Props {
  game: CatalogGame;
  home: HomeModel;
  onBrowse: () => void;
}

/** A press sends the gifts to another game. */
export function YourGames({ game, home: { games, choose }, onBrowse }: Props) {
  const t = useT();
  // Each game is split into id, name and the remaining fields, which go to posterArt together.
  // With an empty library the count is 0 and the add tile stands alone.
  return (
    <Card
      title={t('Your games')}
      count={games.length}
      action={
        <Button look="ghost" size="small" onClick={onBrowse}>
          {t('Browse games')}
        </Button>
      }
      className={styles.library}
    >
      <ul className={styles.games}>
        {games.map(({ id, name, ...pictures }) => (
          <li key={id}>
            <button type="button" title={name} aria-pressed={id === game.id} onClick={() => choose(id)}>
              <Poster name={name} src={posterArt(pictures)} selected={id === game.id} />
            </button>
          </li>
        ))}
        <li>
          <button type="button" className={styles.add} onClick={onBrowse}>
            <QlIcon name="plus" />
            {t('Add a game')}
          </button>
        </li>
      </ul>
    </Card>
  );
}
