/*
 * Checks how published markets turn into regions and which text a search runs against.
 */
import { expect, test } from 'vitest';
import { publishedMarketsToTikTokRegions, tikTokRegionSearchText } from './tiktok-regions.ts';

test('regions come once, under the code that the service knows them by', () => {
  // ' GB ' is trimmed and becomes uk, so the later uk is a duplicate. The number 7 and the plain
  // string aren't usable search terms and are dropped.
  const regions = publishedMarketsToTikTokRegions([
    { code: ' GB ', name: 'United Kingdom', searchTerms: ['Britain', 7] },
    { code: 'uk', name: 'Twice' },
    { code: 'nowhere', name: 'Nowhere' },
    { code: 'de', name: 'Germany', searchTerms: 'Deutschland' },
  ]);
  expect(regions).toEqual([
    { code: 'uk', label: 'United Kingdom', searchTerms: ['Britain'] },
    { code: 'de', label: 'Germany' },
  ]);
  expect(regions.map(tikTokRegionSearchText)).toEqual(['united kingdom gb uk britain', 'germany de']);
});
