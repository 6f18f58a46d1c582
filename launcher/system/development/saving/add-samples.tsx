/*
 * Lists the first two games of the catalogue and its first locked one, each with a button that
 * adds the game to the user's library or removes it. The two queries supply the rows and tell
 * which games are owned, while `useAddFlow` keeps the adds in progress and their errors by game
 * id.
 */
import { useQuery } from '@tanstack/react-query';
import { gameOpts, useAddUserGame, useRemoveUserGame } from '#launcher/data/games.ts';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { isLocked } from '#launcher/features/catalogue/catalogue-filter.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Card, Row } from '#launcher/kit/card.tsx';
import styles from '../showcase.module.css';

export function AddSamples() {
  const { data: games = [] } = useQuery(gameOpts.list);
  const { data: library = [] } = useQuery(gameOpts.userGames);
  // The add is the promise-returning `mutateAsync`, since its result is handed on to `useAddFlow`.
  // The removal is the plain `mutate`, which nobody waits for.
  const { mutateAsync: addGame } = useAddUserGame();
  const { mutate: remove } = useRemoveUserGame();
  const { adding, errors, add } = useAddFlow(({ id }) => addGame(id), 'inline');
  return (
    <Card title="Add to the library">
      <div className={styles.rows}>
        {[...games.slice(0, 2), ...games.filter(isLocked).slice(0, 1)].map((game) => {
          // Library entries point to a game by `gameId`, so that is compared and not an id of
          // their own.
          const isOwned = library.some(({ gameId }) => gameId === game.id);
          const isAdding = adding.has(game.id);
          return (
            <Row key={game.id} title={game.name} detail={errors.get(game.id)}>
              <Button
                size="small"
                busy={isAdding}
                disabled={isAdding || isLocked(game)}
                onClick={() => (isOwned ? remove(game.id) : void add(game))}
              >
                {isOwned ? 'Remove' : 'Add'}
              </Button>
            </Row>
          );
        })}
      </div>
    </Card>
  );
}
