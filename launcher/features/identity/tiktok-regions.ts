import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { isTikTokRegion } from '#shared/live/tiktok-regions.ts';

interface Market {
  code: string;
  name: string;
  searchTerms?: unknown;
}

/** The regions that the service offers an account. Of two markets with one code, the first counts. */
export function publishedMarketsToTikTokRegions(markets: readonly Market[]): TikTokRegion[] {
  const regions = new Map<string, TikTokRegion>();
  for (const { code: raw, name: label, searchTerms } of markets) {
    const lower = raw.trim().toLowerCase();
    const code = lower === 'gb' ? 'uk' : lower;
    if (!isTikTokRegion(code) || regions.has(code)) continue;
    const terms = Array.isArray(searchTerms) ? searchTerms.filter((term) => typeof term === 'string') : [];
    regions.set(code, terms.length ? { code, label, searchTerms: terms } : { code, label });
  }
  return [...regions.values()];
}

/** A region is found when this contains what was typed, in lower case. */
export const tikTokRegionSearchText = ({ code, label, searchTerms = [] }: TikTokRegion): string =>
  [label, code === 'uk' ? 'gb uk' : code, ...searchTerms].join(' ').toLowerCase();

export function matchingRegions(regions: readonly TikTokRegion[], query: string): TikTokRegion[] {
  const wanted = query.trim().toLowerCase();
  return regions.filter((region) => tikTokRegionSearchText(region).includes(wanted));
}

export const shownCode = (code: string): string => (code === 'uk' ? 'GB' : code.toUpperCase());
