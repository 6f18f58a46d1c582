import { useEffect, useState } from 'react';
import { bannerPages } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';

const MIN_PAGE_SECONDS = 3;

/** A page index that advances by itself. It can lie behind the last page when pages were removed. */
export function useTurningPage(pageCount: number, style: BannerStyleV2, isPaused = false) {
  const seconds = Math.max(MIN_PAGE_SECONDS, style.sceneDuration || 0);
  const [index, setIndex] = useState(0);
  useEffect(() => {
    if (isPaused || pageCount < 2) return;
    const timer = setInterval(() => setIndex((last) => (last + 1) % pageCount), seconds * 1000);
    return () => clearInterval(timer);
  }, [pageCount, seconds, isPaused]);
  return [index, setIndex] as const;
}

/** The cards that the stage shows now. */
export function useBannerPage<Card>(cards: readonly Card[], style: BannerStyleV2): Card[] {
  const pages = bannerPages(cards, style);
  const [index] = useTurningPage(pages.length, style);
  return pages[index % pages.length] ?? [];
}
