/*
 * Presents one catalogue game: poster, latest update, facts, store links and a closing block for
 * adding it. The lock status alone decides that block. A locked game gets its status and a short
 * explanation, any other the path to the stream and the add button. Adding runs through
 * `useAddFlow`, which wraps the parent's `onAdd` and supplies the progress and the error shown
 * beside the button.
 */
import { AddButton, FailureLine } from '#launcher/features/catalogue/add-button.tsx';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { GameStoreLinks } from '#launcher/features/catalogue/game-store-links.tsx';
import { lockedStatus } from '#launcher/features/catalogue/locked-status.ts';
import { StatusLabel } from '#launcher/features/catalogue/status-label.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './game-card.module.css';
import { GamePoster } from './game-poster.tsx';
import { LatestUpdate } from './latest-update.tsx';
import { PathToStream } from './path-to-stream.tsx';

interface Props {
  game: CatalogGame;
  /** Undefined while the events load, or when they can't be read. */
  eventCount: number | undefined;
  /**
   * Returns a promise, so that the add flow can wait for the outcome.
   */
  onAdd: (game: CatalogGame) => Promise<void>;
}

export function GameCard({ game, eventCount, onAdd }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  // `adding` and `errors` are looked up by game id, so the button and the failure line show only
  // what concerns this game.
  const { adding, errors, add } = useAddFlow(onAdd, 'inline');
  const lock = lockedStatus(game);
  // A missing or empty description skips the translation and, further down, its paragraph.
  const description = game.description && tCatalog(game.description);
  // The event count has three cases, which is why it is compared with `undefined` first: unknown
  // shows nothing, 0 shows "No events yet", and 12 shows "12 interactive events".
  return (
    <section className={styles.card} aria-label={game.name}>
      <GamePoster game={game} />
      <div className={styles.blocks}>
        <LatestUpdate gameId={game.id} />
        <div className={styles.about}>
          <h1>{game.name}</h1>
          <p className={styles.facts}>
            {game.providers.map((provider) => (
              <b key={provider}>{provider}</b>
            ))}
            {game.state === 'alpha' && <b>{t('Alpha')}</b>}
            {game.state === 'beta' && <b>{t('Beta')}</b>}
            {eventCount !== undefined && (
              <span>
                {eventCount ? t('{count} interactive events', { count: eventCount }) : t('No events yet')}
              </span>
            )}
          </p>
          {description && (
            <p className={styles.description} title={description}>
              {description}
            </p>
          )}
        </div>
        <GameStoreLinks game={game} />
        {lock ? (
          <div className={styles.action}>
            <StatusLabel dot tone={lock.tone} label={t(lock.label)} />
            <p>{t('Not available to add yet')}</p>
          </div>
        ) : (
          <div className={styles.action}>
            <PathToStream game={game} />
            <div className={styles.add}>
              <AddButton isAdding={adding.has(game.id)} onAdd={() => add(game)} />
              <FailureLine message={errors.get(game.id)} />
            </div>
            <small>{t('Configure your game and gift mappings after adding it to your library.')}</small>
          </div>
        )}
      </div>
    </section>
  );
}
