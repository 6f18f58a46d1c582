/*
 * Lists the whole catalogue as tiles, with its own sorting and filtering controls, and folds it to
 * two rows until expanded. The listing choices live here, while the expanded state belongs to the
 * parent, which can open the section from elsewhere and scroll to it through `ref`. Games pass
 * through filterCatalog first and are cut to the collapsed size after that, so the count in the
 * heading covers the folded ones too.
 */
import type { RefObject } from 'react';
import { useId, useMemo, useState } from 'react';
import { filterCatalog } from '#launcher/features/catalogue/catalogue-filter.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LibraryCardContext } from './card-context.ts';
import styles from './library.module.css';
import { LibraryCard } from './library-card.tsx';
import { FIRST_LISTING, ListingControls } from './listing-controls.tsx';
import { GRID_TILES, useTileColumns } from './tiles.ts';

const ALL_GAMES_ROWS = 2;
/**
 * Neutral values for the filters this section has no controls for; the listing is spread over
 * them, so filterCatalog gets a complete filter.
 */
const EVERYTHING = { section: 'all', search: '', provider: '', collection: '' } as const;

interface Props {
  ref: RefObject<HTMLElement | null>;
  games: readonly CatalogGame[];
  context: LibraryCardContext;
  isExpanded: boolean;
  onExpanded: (isExpanded: boolean) => void;
}

export function AllGames({ ref, games, context, isExpanded, onExpanded }: Props) {
  const t = useT();
  const headingId = useId();
  const { columns, track } = useTileColumns(GRID_TILES);
  const [listing, setListing] = useState(FIRST_LISTING);
  // `context.owned` is a dependency because the filter can depend on what is in the library; the
  // rest of the context can change without filtering again.
  const results = useMemo(
    () => filterCatalog(games, { ...EVERYTHING, ...listing, libraryIds: context.owned }),
    [games, listing, context.owned],
  );
  // Follows the measured columns, so the folded grid ends on a full row: 5 columns give 10 tiles.
  // With 10 results or fewer the button is left out, and with 11 it appears.
  const collapsedCount = columns * ALL_GAMES_ROWS;
  return (
    <section ref={ref} className={styles.section} aria-labelledby={headingId}>
      <header>
        <h2 id={headingId}>{t('All games')}</h2>
        <span className={styles.count}>{results.length}</span>
        <div className={styles.controls}>
          <ListingControls listing={listing} onChange={setListing} />
        </div>
      </header>
      <div className={styles.tiles} {...track}>
        {results.slice(0, isExpanded ? undefined : collapsedCount).map((game) => (
          <LibraryCard key={game.id} game={game} context={context} />
        ))}
      </div>
      {results.length > collapsedCount && (
        <Button
          look="quiet"
          className={styles.expand}
          aria-expanded={isExpanded}
          onClick={() => onExpanded(!isExpanded)}
        >
          {isExpanded ? t('Show fewer games') : t('Show all {count} games', { count: results.length })}
          <QlIcon name={isExpanded ? 'chevup' : 'chevdown'} />
        </Button>
      )}
    </section>
  );
}
