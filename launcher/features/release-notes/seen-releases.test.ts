// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import type { ChangelogRelease } from './release.ts';
import { markAllSeen, readLegacy, readSeen, selectWelcomeReleases } from './seen-releases.ts';

/**
 * `target`, `version` and `date` are the fields the selection works with; `entries` and `body`
 * stay empty because it never reads them.
 */
const release = (target: string, version: string, date: string): ChangelogRelease => ({
  target,
  version,
  date,
  entries: [],
  body: '',
});
/**
 * Kept newest first, as the selection compares positions in the list. Two dates occur twice, so a
 * comparison by date alone couldn't tell those releases apart.
 */
const releases = [
  release('isles', '2.0', '2026-12-24'),
  release('', '1.3', '2026-12-24'),
  release('isles', '1.9', '2026-12-20'),
  release('mire', '7.0', '2026-12-20'),
  release('', '1.2', '2026-12-01'),
];
/**
 * Lets releases with an empty target through too; just `mire` counts as a game the streamer
 * doesn't have.
 */
const hasIsles = ({ target }: ChangelogRelease) => target !== 'mire';
const seen = (at: string, targets: Record<string, string>) => ({ v: 1 as const, at, targets });

// `toEqual` checks the order as well. With isles last seen at 1.9, that version stands at index 2
// of the relevant list, so 2.0 at index 0 is new although its date equals the day of `at`.
test.each([
  ['the first start', null, null, []],
  ['a version of the old list', null, '1.2', ['2.0', '1.3', '1.9']],
  ['an old version that is listed no more', null, '0.4', ['2.0']],
  ['everything seen', seen('2026-12-24T08:00:00Z', { isles: '2.0', desktop: '1.3' }), '1.3', []],
  [
    'two releases of one day, of which one was out',
    seen('2026-12-24T08:00:00Z', { isles: '1.9', desktop: '1.3' }),
    null,
    ['2.0'],
  ],
  ['a game that was added since', seen('2026-12-10T08:00:00Z', { desktop: '1.3' }), null, ['2.0', '1.9']],
])('after %s', (_case, record, legacy, versions) => {
  const selection = selectWelcomeReleases(releases, hasIsles, record, legacy);
  expect(selection.releases.map(({ version }) => version)).toEqual(versions);
});

test('what was shown is known from then on, also of games that are yet to be added', () => {
  markAllSeen(releases, new Date('2026-12-25T10:00:00Z'));
  const anything = selectWelcomeReleases(releases, () => true, readSeen(), readLegacy());
  expect(anything).toMatchObject({ firstRun: false, releases: [] });
});
