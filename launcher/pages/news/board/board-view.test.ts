/*
 * Drives the board's view function without rendering it: the tests press the callbacks that a view
 * returns and check what the next view holds. One mutable set of choices stands in for component
 * state, so a choice shows up only in a view built after it. The shared releases run from the
 * newest month to the oldest, and pages of five let a page start or end in the middle of a month.
 */
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { createDates } from '../feed/dates.ts';
import { buildPosts, buildReleases } from '../feed/feed.ts';
import type { BoardChoices } from './board-view.ts';
import { boardView, gamesBeside, NO_CHOICES, searchFor } from './board-view.ts';

const GAMES = ['Mine', 'Other'].map((name) => partial<CatalogGame>({ id: name, name }));
/** Six of my game in April, one of another in March, and five of mine in February. */
const RELEASES = buildReleases(
  [4, 4, 4, 4, 4, 4, 3, 2, 2, 2, 2, 2].map((month, index) => ({
    id: String(index + 1),
    target: month === 3 ? 'Other' : 'Mine',
    version: `1.${index + 1}`,
    date: `2025-0${month}-01`,
  })),
  GAMES,
);

/**
 * `choose` merges into the same object that `view` reads. A header taken before a choice still
 * describes the old page, so the tests call `months()` and `shown()` again after each step.
 */
function board(changes: Partial<Parameters<typeof boardView>[0]['feed']> = {}) {
  const choices = { ...NO_CHOICES };
  const choose = (change: Partial<BoardChoices>) => void Object.assign(choices, change);
  const view = () =>
    boardView({
      feed: {
        gameReleases: RELEASES,
        appReleases: [],
        posts: buildPosts([{ id: 'p', title: 'Gift lists', publishedAt: '' }]),
        ownedIds: new Set(['Mine']),
        releasesState: 'ready',
        retry() {},
        ...changes,
      },
      choices,
      choose,
      pageSize: 5,
      onBrowseGames() {},
      t,
      dates: createDates('en-US', Date.parse('2025-05-05')),
    });
  return {
    choose,
    view,
    months() {
      const { header } = view();
      if (header.kind !== 'months') throw new Error(`The header is ${header.kind}`);
      return header;
    },
    // Cards come back as bare ids, cut from keys such as "n:p". Any other body is returned whole,
    // so that a test can match its message.
    shown() {
      const { body } = view();
      return body.kind === 'cards' ? body.items.map(({ key }) => key.slice(2)).join() : body;
    },
  };
}

test('paging goes on from a picked month, and stops at the ends', () => {
  const { months, shown } = board();
  months().onPickMonth('2025-03');
  expect([shown(), months().activeMonth]).toEqual(['7,8,9,10,11', '2025-03']);
  // March starts at index 6 of 12. Paging on gives 6 + 5 = 11, the last release alone. Paging back
  // gives 6, then 1, then -4, which is held at 0.
  const pages = ([1, -1, -1, -1] as const).map((direction) => {
    months().pager?.onPage(direction);
    return shown();
  });
  expect(pages).toEqual(['12', '7,8,9,10,11', '2,3,4,5,6', '1,2,3,4,5']);
});

test('"Only my games" keeps the month, and an empty one offers the others', () => {
  const { months, shown } = board();
  months().onPickMonth('2025-03');
  months().onMine(true);
  expect(months()).toMatchObject({ activeMonth: '2025-03', total: 11, pager: null });
  expect(shown()).toMatchObject({
    title: 'None of your games updated in March',
    jump: { months: [{ key: '2025-04' }, { key: '2025-02' }] },
  });
  // Among my 11 releases February starts at index 6, and the next page starts at 10 with release
  // 12 alone. Switching the filter off returns to the month's first card, index 7 of the full
  // list.
  months().onPickMonth('2025-02');
  months().pager?.onPage(1);
  months().onMine(false);
  expect(shown()).toBe('8,9,10,11,12');
});

test('without any update of my games the months and the switch stay', () => {
  const { months, shown } = board({ ownedIds: new Set() });
  months().onMine(true);
  // The months come from the unfiltered releases, so they stay in the strip with a count of zero.
  expect(months().months.map(({ count }) => count)).toEqual([0, 0, 0]);
  expect(shown()).toMatchObject({ title: 'None of your games have updates yet' });
});

test('a search opens the first tab with results, also while the release notes are missing', () => {
  const { choose, view, shown } = board({ gameReleases: [], releasesState: 'error' });
  // Spaces alone count as no query, so the board still reports the missing releases.
  choose(searchFor('  '));
  expect(shown()).toMatchObject({ title: "Couldn't load game updates" });
  choose(searchFor('GIFT'));
  expect([shown(), view().header]).toMatchObject(['p', { tab: 'post', pager: null }]);
  choose(searchFor(' Wheel '));
  expect(shown()).toMatchObject({ title: 'Nothing matches “Wheel”' });
});

test('a new game leaves the lane while it has a card', () => {
  const { view, months } = board();
  const [mine, other] = GAMES;
  expect(gamesBeside(view().body, GAMES)).toEqual({ onBoard: [mine], laneGames: [other], leadGame: mine });
  months().onPickMonth('2025-03');
  expect(gamesBeside(view().body, GAMES)).toEqual({ onBoard: [other, mine], laneGames: [], leadGame: other });
});
