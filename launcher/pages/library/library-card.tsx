/*
 * Draws one catalogue game as a card with its poster, name, status and providers, and offers
 * adding or opening it. The card holds no state: it looks its game up by id in the shared context
 * and calls that context's actions. Poster and name both open the preview, and a locked game keeps
 * that but loses the buttons.
 */
import { memo } from 'react';
import { AddButton, FailureLine } from '#launcher/features/catalogue/add-button.tsx';
import { isLocked } from '#launcher/features/catalogue/catalogue-filter.ts';
import { StatusLabel } from '#launcher/features/catalogue/status-label.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GameViewProps } from './card-context.ts';
import { statusOf } from './catalogue-view.ts';
import styles from './library-card.module.css';

/**
 * Takes only `game`, so it can be used without a card context. A game without providers joins to
 * an empty string, and no element is rendered.
 */
export function StoreLine({ game }: Pick<GameViewProps, 'game'>) {
  const line = game.providers.join(' · ');
  return line ? (
    <span className={styles.stores} title={line}>
      {line}
    </span>
  ) : null;
}

/**
 * memo skips a card while `game` and `context` keep their identity. A new context, such as when an
 * add starts, redraws all of them.
 */
export const LibraryCard = memo(function LibraryCard({ game, context }: GameViewProps) {
  const t = useT();
  const { id, name } = game;
  const isOwned = context.owned.has(id);
  const isLive = id === context.liveGameId;
  const isAdding = context.adding.has(id);
  const status = statusOf(t, game, isOwned, isLive);
  // Shared by the poster and the name, so both lead to the same panel.
  const preview = () => context.onPreview(game);
  // The data attributes use `|| undefined` so that they vanish when false instead of reading
  // "false". An owned game has no "Add" but keeps "View", and a failed add shows its message at
  // the foot of the card.
  return (
    <article className={styles.card} aria-label={name}>
      <div className={styles.tile} data-live={isLive || undefined} data-locked={isLocked(game) || undefined}>
        <button type="button" className={styles.poster} aria-label={name} onClick={preview}>
          <Art src={posterArt(game)} name={name} className={styles.art} />
        </button>
        {!isLocked(game) && (
          <div className={styles.actions} data-busy={isAdding || undefined}>
            {!isOwned && (
              <AddButton
                size="small"
                label={t('Add')}
                isAdding={isAdding}
                onAdd={() => context.onAdd(game)}
              />
            )}
            {/* It takes the place of "Add", which a double-click may have pressed. */}
            <Button size="small" onClick={singlePress(() => context.onOpen(game))}>
              {t('View')}
            </Button>
          </div>
        )}
      </div>
      {/* The poster is the keyboard's stop for the same action. */}
      <button type="button" className={styles.name} tabIndex={-1} title={name} onClick={preview}>
        {name}
      </button>
      <p className={styles.meta}>
        {status && <StatusLabel {...status} />}
        <StoreLine game={game} />
      </p>
      <FailureLine message={context.errors.get(id)} />
    </article>
  );
});
