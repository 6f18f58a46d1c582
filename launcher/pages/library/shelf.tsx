/*
 * Shows one row of games and pages through the rest. The column count that useTileColumns measures
 * is also the page size, so a resize changes both the number of pages and the games in view. The
 * pager, and with it the button for seeing all, appears only when the games need more than one
 * page.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { Pager, shownPage } from '#launcher/kit/lists/pager.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LibraryCardContext } from './card-context.ts';
import styles from './library.module.css';
import { LibraryCard } from './library-card.tsx';
import { SHELF_TILES, useTileColumns } from './tiles.ts';

interface Props {
  title: string;
  games: CatalogGame[];
  context: LibraryCardContext;
  onSeeAll?: () => void;
}

/** One whole row of games, paged sideways. */
export function Shelf({ title, games, context, onSeeAll }: Props) {
  const t = useT();
  const { columns, track } = useTileColumns(SHELF_TILES);
  const [page, setPage] = useState(0);
  // Rounded up, so the last page may be partly filled: 14 games in 6 columns make 3 pages, the
  // last with 2 games.
  const pages = Math.ceil(games.length / columns);
  // A wider row or a shorter list can leave the stored page past the last one, so the slice starts
  // from shownPage's answer and not from the state.
  const start = shownPage(page, pages) * columns;
  return (
    <section className={styles.section} aria-label={title}>
      <header>
        <h2 className="ellipsis">{title}</h2>
        <span className={styles.count}>{games.length}</span>
        {pages > 1 && (
          <div className={styles.controls}>
            {onSeeAll && (
              <Button look="ghost" size="small" onClick={onSeeAll}>
                {t('See all')}
                <QlIcon name="chevright" />
              </Button>
            )}
            <Pager
              page={page}
              pages={pages}
              onPage={setPage}
              previousLabel={t('Previous games')}
              nextLabel={t('Next games')}
            />
          </div>
        )}
      </header>
      <div className={styles.tiles} {...track}>
        {games.slice(start, start + columns).map((game) => (
          <LibraryCard key={game.id} game={game} context={context} />
        ))}
      </div>
    </section>
  );
}
