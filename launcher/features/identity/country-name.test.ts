/*
 * Checks the names countryName gives for several markets and languages, and that a localized
 * region can still be searched by both of its names.
 */
import { expect, test } from 'vitest';
import { TIKTOK_REGIONS } from '#shared/live/tiktok-regions.ts';
import { countryName, localizedRegion } from './country-name.ts';
import { matchingRegions } from './tiktok-regions.ts';

test.each([
  ['United Kingdom', 'de', 'Vereinigtes Königreich'],
  // Its code is Nigeria's.
  ['Africa', 'de', 'Afrika'],
  ['Nordics', 'de', 'Nordics'],
  ['Poland', 'pt', 'Polónia'],
  ['DR Congo', 'en', 'DR Congo'],
] as const)('%s is called in %s "%s"', (name, locale, shown) => {
  expect(countryName(name, locale)).toBe(shown);
});

test.each(['österr', 'austria'])('a country is found by either name: %s', (query) => {
  // In German the label becomes Österreich, which "österr" finds; "austria" is found through the
  // English name kept among the search terms.
  const regions = TIKTOK_REGIONS.map((region) => localizedRegion(region, 'de'));
  expect(matchingRegions(regions, query).map(({ code }) => code)).toEqual(['at']);
});
