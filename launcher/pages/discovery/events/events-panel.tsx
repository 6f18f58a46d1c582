/*
 * Filters, sorts and pages a game's events. Commands are grouped by the search and category,
 * turned into ordered rows, and made into cards. All cards go into a hidden copy of the grid,
 * whose measured layout gives the pages, and the visible grid takes one page's slice of the same
 * cards. Filters and page number are the state held here; the rest is derived from them on each
 * render.
 */
import { useMemo, useState } from 'react';
import { CategoryMenu } from '#launcher/features/pickers/commands/category-menu.tsx';
import { useCommandGroups } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { Pager, shownPage } from '#launcher/kit/lists/pager.tsx';
import { useLocale, useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { EventOrder, EventRow } from './event-order.ts';
import { orderEvents } from './event-order.ts';
import styles from './events.module.css';
import { useWholeRowPages } from './use-whole-row-pages.ts';

/**
 * An empty description means it would repeat the name, so the tooltip then holds the name alone.
 */
const EventCard = ({ name, category, description }: EventRow) => (
  <li className={styles.event} title={description ? `${name} · ${description}` : name}>
    <h3 className="ellipsis">{name}</h3>
    <small className="ellipsis">{category}</small>
    {description && <p>{description}</p>}
  </li>
);

interface Filters {
  order: EventOrder;
  search: string;
  /** Null: all. */
  category: string | null;
}

/** A game's events in a grid that never scrolls: what doesn't fit goes to further pages. */
export function EventsPanel({ commands }: { commands: readonly GameCommand[] }) {
  const t = useT();
  const tCatalog = useTCatalog();
  const locale = useLocale();
  const [{ order, search, category }, setFilters] = useState<Filters>({
    order: 'highlights',
    search: '',
    category: null,
  });
  // The page asked for. A resize can leave fewer pages without resetting it, so it goes through
  // `shownPage` before it is used as an index.
  const [page, setPage] = useState(0);
  // A changed filter makes another list, in which the old page number means nothing, so paging
  // starts over. Merging into the last state keeps the filters that weren't changed.
  const change = (changed: Partial<Filters>) => {
    setFilters((last) => ({ ...last, ...changed }));
    setPage(0);
  };

  const { enabled, groups } = useCommandGroups(commands, { search, searchesCategory: true });
  // A category that is no longer among the groups finds nothing, and all groups are shown. Its key
  // stays in the state, so the choice applies again if the group returns.
  const chosen = groups.find(({ key }) => key === category);
  // The array must keep its identity while its inputs do: `useWholeRowPages` measures anew and
  // replaces its observer whenever it gets another one.
  const events = useMemo(
    () => orderEvents(chosen ? [chosen] : groups, order, tCatalog, locale),
    [chosen, groups, order, tCatalog, locale],
  );
  // The copy needs every card in the order of `events`, because the pages are index ranges found
  // from its children.
  const cards = useMemo(() => events.map((event) => <EventCard key={event.id} {...event} />), [events]);

  // Pages that couldn't be measured have 0 rows, and the grid then gets no row template.
  const { box, copy, pages } = useWholeRowPages(events);
  // Without events there are no pages, so this is undefined and a message replaces the grid.
  const shown = pages[shownPage(page, pages.length)];
  // The rows of a page fill the panel, and a shorter last page keeps their height.
  const rows = pages.length > 1 ? Math.max(pages[0]?.rows ?? 0, shown?.rows ?? 0) : 0;

  return (
    <>
      <header className={styles.header}>
        <h2>{t('Events')}</h2>
        <span className={styles.count}>{enabled.length}</span>
        <Segmented
          label={t('Sort')}
          size="small"
          options={[
            { value: 'highlights', label: t('Highlights'), title: t('One from each category first') },
            { value: 'az', label: t('A–Z') },
          ]}
          value={order}
          onChange={(order) => change({ order })}
        />
        <div className={styles.search}>
          <SearchInput
            label={t('Search events')}
            disabled={!enabled.length}
            value={search}
            onChange={(search) => change({ search })}
          />
        </div>
        {groups.length > 1 && (
          <CategoryMenu
            size="small"
            className={styles.category}
            groups={groups}
            value={category}
            onChange={(category) => change({ category })}
          />
        )}
        <Pager
          page={page}
          pages={pages.length}
          onPage={setPage}
          previousLabel={t('Previous')}
          nextLabel={t('Next')}
        />
      </header>
      <div ref={box} className={styles.box}>
        <ul ref={copy} className={styles.copy} aria-hidden>
          {cards}
        </ul>
        {shown ? (
          <ul className={styles.grid} style={rows ? { gridTemplateRows: `repeat(${rows}, 1fr)` } : undefined}>
            {cards.slice(shown.start, shown.end)}
          </ul>
        ) : (
          <p className={styles.nothing} role="status">
            <strong>
              {enabled.length ? t('No events match your filters') : t('No events available yet')}
            </strong>
            {enabled.length > 0 && t('Try another word, or show all categories.')}
          </p>
        )}
      </div>
    </>
  );
}
