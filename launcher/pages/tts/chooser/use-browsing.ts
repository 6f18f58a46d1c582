import { useState } from 'react';
import { shownPage } from '#launcher/kit/lists/pager.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { bestTileHeight, columnsFor } from './pack-pages.ts';
import type { Filter } from './sections.ts';
import { listSections, RANDOM_CHOICE } from './sections.ts';

const UNMEASURED_HEIGHT = 10_000;

interface Start extends Pick<Filter, 'language' | 'isPool'> {
  candidate: string;
  offersRandom: boolean;
}

/** What is listed, how it is split into pages, and which voice is selected. */
export function useBrowsing({ language, isPool, candidate: first, offersRandom }: Start) {
  const t = useT();
  const [filter, setFilter] = useState<Filter>({ language, isPool, kind: 'All', query: '' });
  const [candidate, setCandidate] = useState(first);
  /** Null: the page that the layout was made for. */
  const [chosenPage, setChosenPage] = useState<number | null>(null);
  const [gridElement, setGridElement] = useState<HTMLElement | null>(null);
  const size = useBoxSize(gridElement);
  const grid = { columns: columnsFor(size.width), height: size.height || UNMEASURED_HEIGHT };

  // The layout follows the candidate when the list or the grid changes, never on a click: the clicked tile would move.
  const [anchor, setAnchor] = useState({ id: first, filter, size });
  if (anchor.filter !== filter || anchor.size !== size) setAnchor({ id: candidate, filter, size });

  const sections = listSections(filter, offersRandom, t);
  const { tileHeight, pages, focusPage } = bestTileHeight(sections, grid, anchor.id);
  const page = shownPage(chosenPage ?? focusPage, pages.length);

  return {
    filter,
    browse(change: Partial<Filter>): void {
      setFilter({ ...filter, ...change });
      setChosenPage(null);
    },
    candidate,
    select: setCandidate,
    /** Selects another of the listed voices and turns to it. Returns it, if there is one. */
    shuffle(): string | undefined {
      const others = sections
        .flatMap(({ ids }) => ids)
        .filter((id) => id !== candidate && id !== RANDOM_CHOICE);
      const id = others[Math.floor(Math.random() * others.length)];
      if (!id) return undefined;
      setCandidate(id);
      setAnchor({ ...anchor, id });
      setChosenPage(null);
      return id;
    },
    grid: {
      element: gridElement,
      setElement: setGridElement,
      isMeasured: size.height > 0,
      columns: grid.columns,
      tileHeight,
      groups: pages[page]?.groups ?? [],
    },
    page,
    pageCount: pages.length,
    turnTo: setChosenPage,
  };
}

export type Browsing = ReturnType<typeof useBrowsing>;
