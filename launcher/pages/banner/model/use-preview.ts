import { useMemo, useState } from 'react';
import type { StylePatch } from '#launcher/data/banner-writes.ts';
import { shownPage } from '#launcher/kit/lists/pager.tsx';
import { useTurningPage } from '#scenes/banner/use-banner-page.ts';
import { bannerPages } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import type { BannerEditorCard } from './editor-cards.ts';

/** A layout or a background that is shown without being saved. */
export interface StylePreview {
  patch: StylePatch;
  name: TextKey;
}

/** What the canvas shows: the look with a hovered choice on top, and one page of the cards. */
export function usePreview(
  saved: BannerStyleV2,
  cards: readonly BannerEditorCard[],
  selectedId: string | undefined,
) {
  const [hovered, setHovered] = useState<StylePreview | null>(null);
  const [paused, setPaused] = useState(false);
  const style = useMemo(() => ({ ...saved, ...hovered?.patch }), [saved, hovered]);
  const pages = useMemo(() => bannerPages(cards, style), [cards, style]);
  const [index, setPage] = useTurningPage(pages.length, saved, paused || selectedId !== undefined);

  // A new layout begins at its first page, and the selected card's page comes up whenever that card moves.
  const selectedPage = pages.findIndex((page) => page.some(({ id }) => id === selectedId));
  const [last, setLast] = useState({ layout: style.layout, selectedId, selectedPage: -1 });
  const isNewLayout = last.layout !== style.layout;
  if (isNewLayout || last.selectedId !== selectedId || last.selectedPage !== selectedPage) {
    setLast({ layout: style.layout, selectedId, selectedPage });
    if (last.selectedId !== selectedId) setHovered(null);
    if (isNewLayout || selectedPage >= 0) setPage(Math.max(0, selectedPage));
  }

  const page = shownPage(index, pages.length);
  return {
    style,
    name: hovered?.name,
    show: setHovered,
    items: pages[page] ?? [],
    paging: { page, pages: pages.length, onPage: setPage, paused, onTogglePause: () => setPaused(!paused) },
  };
}

export type Preview = ReturnType<typeof usePreview>;
