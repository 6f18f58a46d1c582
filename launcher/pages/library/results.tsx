/*
 * Shows the filtered games as a grid under a heading with their count and the listing controls.
 * The games arrive already filtered, and changes to the listing or requests to clear go back to
 * the parent. With no matches an empty state replaces the grid, while the header stays, so the
 * sort menu and the switch remain in reach.
 */
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LibraryCardContext } from './card-context.ts';
import styles from './library.module.css';
import { LibraryCard } from './library-card.tsx';
import type { Listing } from './listing-controls.tsx';
import { ListingControls } from './listing-controls.tsx';
import { GRID_TILES, useTileColumns } from './tiles.ts';

interface Props {
  title: string;
  games: CatalogGame[];
  /**
   * What the count is measured against: 3 games with a total of 40 read as "3 of 40 games".
   */
  total: number;
  context: LibraryCardContext;
  listing: Listing;
  onListing: (listing: Listing) => void;
  onClear: () => void;
}

/** The page's face while a filter is set. */
export function Results({ title, games, total, context, listing, onListing, onClear }: Props) {
  const t = useT();
  // The track carries both the ref that measures the grid and the column style worked out from its
  // width. At 752 pixels, (752 + 16) / (176 + 16) gives 4 columns.
  const { track } = useTileColumns(GRID_TILES);
  return (
    <section className={styles.section}>
      <header>
        <h1 className="ellipsis">{title}</h1>
        <span className={styles.count} role="status">
          {t('{count} of {total} games', { count: games.length, total })}
        </span>
        <div className={styles.controls}>
          <ListingControls listing={listing} onChange={onListing} />
          <Button look="link" size="small" onClick={onClear}>
            {t('Clear filters')}
          </Button>
        </div>
      </header>
      {games.length > 0 ? (
        <div className={styles.tiles} {...track}>
          {games.map((game) => (
            <LibraryCard key={game.id} game={game} context={context} />
          ))}
        </div>
      ) : (
        <div className={styles.nothing}>
          <EmptyState
            icon={<QlIcon name="search" />}
            title={t('No games match your filters')}
            action={<Button onClick={onClear}>{t('Clear filters')}</Button>}
          />
        </div>
      )}
    </section>
  );
}
