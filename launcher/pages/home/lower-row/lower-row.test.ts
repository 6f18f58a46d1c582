import { expect, test } from 'vitest';
import type { ChangelogRelease } from '#launcher/features/release-notes/release.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fitPosters } from './poster-fit.ts';
import { feedDay, whatsNewItems } from './whats-new-items.ts';

test.each([
  ['a sliver of room widens the gaps', 516, { perPage: 3, width: 160, gap: 18 }],
  ['more room takes another, smaller poster', 562, { perPage: 4, width: 130, gap: 14 }],
  ['a narrow track holds one', 100, { perPage: 1, width: 100, gap: 0 }],
])('%s', (_, width, fit) => expect(fitPosters({ width, height: 230 })).toEqual(fit));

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
  expect(items.map(({ key, note, time }) => [key, note, feedDay(time, 'en', new Date(2026, 2, 3))])).toEqual([
    ['new-a', undefined, 'yesterday'],
    ['update-bare-2026-03-02', 'Faster', 'yesterday'],
    ['update-a-soon', 'Faster', ''],
  ]);
});
