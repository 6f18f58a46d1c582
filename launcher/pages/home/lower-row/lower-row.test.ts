/*
 * Checks the two pure parts of the lower row: how many posters fit a track, and which news items
 * appear, in what order and with which day.
 */
import { expect, test } from 'vitest';
import type { ChangelogRelease } from '#launcher/features/release-notes/release.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fitPosters } from './poster-fit.ts';
import { feedDay, whatsNewItems } from './whats-new-items.ts';

// In the first case 230 less the caption leaves 200, so a poster is at most 160 wide. (516 + 14) /
// (160 + 14) is 3.05, the sliver takes it to 2.99, and three posters leave 36 for two gaps of 18.
test.each([
  ['a sliver of room widens the gaps', 516, 230, { perPage: 3, width: 160, height: 200, gap: 18 }],
  ['more room takes another, smaller poster', 562, 230, { perPage: 4, width: 130, height: 162.5, gap: 14 }],
  ['a narrow track holds one', 100, 230, { perPage: 1, width: 100, height: 125, gap: 0 }],
  [
    'a low track crops posters, whose names stay readable',
    254,
    96,
    { perPage: 2, width: 120, height: 66, gap: 14 },
  ],
])('%s', (_, width, height, fit) => expect(fitPosters({ width, height })).toEqual(fit));

test('news are the open games and their updates, newest first; one without a date comes last and names no day', () => {
  const game = (id: string, more: Partial<CatalogGame>) => ({
    ...partial<CatalogGame>({ id, createdAt: '2026-03-02' }),
    ...more,
  });
  const release = (target: string, date: string) =>
    partial<ChangelogRelease>({ target, date, version: date, entries: [], body: '## Faster\nMore' });
  const items = whatsNewItems(
    [
      game('a', { iconUrl: 'a.png' }),
      game('bare', {}),
      game('shut', { iconUrl: 's.png', state: 'locked:maintenance' }),
    ],
    [
      release('a', 'soon'),
      release('bare', '2026-03-02'),
      release('shut', '2026-03-09'),
      release('desktop', '2026-03-09'),
    ],
  );
  // The locked game drops out together with its update, and "desktop" matches no game. "bare" has
  // no art, so only its update is listed. Equal times keep new games ahead of updates.
  expect(items.map(({ key, note, time }) => [key, note, feedDay(time, 'en', new Date(2026, 2, 3))])).toEqual([
    ['new-a', undefined, 'yesterday'],
    ['update-bare-2026-03-02', 'Faster', 'yesterday'],
    ['update-a-soon', 'Faster', ''],
  ]);
});
