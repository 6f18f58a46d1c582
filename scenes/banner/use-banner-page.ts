import { useEffect, useState } from 'react';
import { bannerPages } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';

const MIN_PAGE_SECONDS = 3;

/** The cards that the stage shows now; the pages turn by themselves. */
export function useBannerPage<Card>(cards: readonly Card[], style: BannerStyleV2): Card[] {
  const pages = bannerPages(cards, style);
  const pageCount = pages.length;
  const seconds = Math.max(MIN_PAGE_SECONDS, style.sceneDuration || 0);
  const [index, setIndex] = useState(0);
  useEffect(() => {
    if (pageCount < 2) return;
    const timer = setInterval(() => setIndex((last) => (last + 1) % pageCount), seconds * 1000);
    return () => clearInterval(timer);
  }, [pageCount, seconds]);
  return pages[index % pageCount] ?? [];
}
