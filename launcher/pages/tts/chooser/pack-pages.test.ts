// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { voicesForLanguage } from '#shared/tts/voices.ts';
import { bestTileHeight, packPages } from './pack-pages.ts';
import { listSections } from './sections.ts';

const filter = { language: 'en', isPool: false, kind: 'All', query: '' } as const;
const english = listSections(filter, false, t);

test('tiles shrink only where that fills the candidate’s page clearly better', () => {
  // Four rows of 58 px make 232 px and fit below the head. The 10 Standard voices then take 12
  // cells and leave 2 empty, whereas at 70 px a fourth row wouldn't fit.
  const { tileHeight, pages, unused } = bestTileHeight(english, { columns: 3, height: 300 }, 'en_us_002');
  expect({ tileHeight, unused }).toEqual({ tileHeight: 58, unused: 2 });
  const heads = pages.map(({ groups }) =>
    groups.map(({ section, before, ids }) => [section.key, before, ids.length]),
  );
  expect(heads.slice(0, 3)).toEqual([[['Standard', 0, 10]], [['Character', 0, 12]], [['Character', 12, 7]]]);
  // Four columns need just three rows for the same 10 voices, which fit at 70 px, so shrinking
  // gains nothing.
  expect(bestTileHeight(english, { columns: 4, height: 300 }, 'en_us_002').tileHeight).toBe(70);
});

test.each([40, 106, 300, 433, 10_000])('pages of %i px hold each voice once', (height) => {
  const pages = packPages(english, { columns: 3, height }, 70);
  const listed = pages.flatMap(({ groups }) => groups.flatMap(({ ids }) => ids));
  // Both sides are sorted, so a voice that is lost or listed twice fails the test, but a different
  // order doesn't.
  expect(listed.sort()).toEqual(
    voicesForLanguage('en')
      .map(({ id }) => id)
      .sort(),
  );
  // One head with one row is the least that a page holds.
  for (const page of pages) expect(page.height).toBeLessThanOrEqual(Math.max(height, 106));
});

// The filter's language is English here, yet the one match is a voice from another language.
test('the search crosses languages, and ignores case and accents', () => {
  expect(listSections({ ...filter, query: ' SAMÛRAI ' }, true, t)).toEqual([
    { key: 'results', ids: ['jp_male_samurai'] },
  ]);
});
