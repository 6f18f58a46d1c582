// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { createDates } from './dates.ts';
import { buildEverything, buildPosts, buildReleases } from './feed.ts';
import { isUnseenGame, readLastVisit, writeLastVisit } from './last-visit.ts';
import { monthsWithCounts } from './months.ts';
import { initials, shortName } from './names.ts';
import { pickNewGames } from './new-games.ts';
import { markdownToPlain, markdownToText, splitNotes } from './notes.ts';
import { normalizeQuery, splitMatches } from './search.ts';

/**
 * Local time, with month index 2 for March. Days below 1 run back into earlier months: day 0 is
 * February 28 and day -60 is December 30, 2024.
 */
const march = (day: number, hour = 0) => new Date(2025, 2, day, hour).getTime();
const game = (id: string, createdAt: string, posterUrl = 'poster') =>
  partial<CatalogGame>({ id, createdAt, posterUrl });

test('the feed is ordered by day, then by publication, with undated items last and in no month', () => {
  // A single line break joins lines with a space, while any number of blank lines parts two
  // paragraphs. The missing title becomes an empty string.
  const posts = buildPosts([
    { id: 'post', body: 'One\r\n  line.\r\n\r\n\r\n  Two.', publishedAt: '2025-03-01' },
  ]);
  // The release for "left-the-catalogue" has the newest date but is dropped, as its game isn't in
  // the list. Releases without a target are kept as the application's own.
  const releases = buildReleases(
    [
      { id: 'undated', version: '0.1', date: '' },
      { id: 'gone', target: 'left-the-catalogue', version: '9', date: '2025-03-09' },
      { id: 'february', target: 'isles', version: '1', date: '2025-02-28' },
      { version: '2.1.0', date: '2025-03-01', entries: [{ type: 'fix', text: ' ' }] },
      { id: 'later', version: '2.1.1', date: '2025-03-01', publishedAt: '2025-03-01T18:00' },
    ],
    [game('isles', '')],
  );
  const all = buildEverything(posts, releases);

  // Three items share March 1, and the one published at 18:00 comes first. The release without an
  // id gets a key built from its version, its date and its index 3 in the input, which keeps it
  // unique.
  expect(all.map(({ key }) => key)).toEqual([
    'r:later',
    'n:post',
    'r:desktop:2.1.0:2025-03-01:3',
    'r:february',
    'r:undated',
  ]);
  expect(all[1]).toMatchObject({ title: '', paragraphs: ['One line.', 'Two.'], time: march(1) });
  expect(all[2]).toMatchObject({ entries: [], published: march(1) });
  // Months come from the first list and counts from the second: February stays with 0 because its
  // only item is a release, not a post.
  expect(monthsWithCounts(all, posts)).toEqual([
    { key: '2025-03', count: 1 },
    { key: '2025-02', count: 0 },
  ]);
});

test.each([
  [2, 6],
  [30, 24],
])('of %i new games among older ones, %i are listed', (recentCount, listed) => {
  const some = (count: number, day: string) => Array.from({ length: count }, () => game(day, day));
  // The game without art is the newest, yet it is neither listed nor counted.
  const games = [
    ...some(10, '2025-02-28'),
    ...some(recentCount, '2025-03-01'),
    game('without art', '2025-03-30', ''),
  ];
  // Exactly 30 days after March 1, which still counts as recent. Two recent games are filled up
  // with older ones to 6; of 30 only 24 are listed, though the count still says 30.
  const picked = pickNewGames(games, march(1) + 30 * 86_400_000);
  expect([picked.list.length, picked.recentCount, picked.list[0]?.id]).toEqual([
    listed,
    recentCount,
    '2025-03-01',
  ]);
});

test('a game that joins later on the day of a visit is new, until a visit has seen it', () => {
  const [morning, afternoon] = [game('morning', '2025-03-10'), game('afternoon', '2025-03-10')];
  const games = [game('old', '2025-01-02'), morning, afternoon];
  const unseen = () => games.filter((one) => isUnseenGame(one, readLastVisit(march(11))));
  // A negative time is no usable visit. Both March games then count as new, but the one from
  // January doesn't.
  localStorage.setItem('kvr:newsLastVisit', '-5');
  expect(unseen()).toEqual([morning, afternoon]);
  // The visit at 9:00 saw only the first two games. The creation dates are equal, so only the
  // record of seen games can tell the third one apart.
  writeLastVisit(march(10, 9), games.slice(0, 2));
  expect(unseen()).toEqual([afternoon]);
  writeLastVisit(march(10, 16), games);
  expect(unseen()).toEqual([]);
});

test('notes lose their Markdown; only the search reads their headings', () => {
  const notes =
    '## Title\r\n**Label**:\n- A **bold** and _quiet_ `snake_case_name`\n\n> See [this](https://x) ![art](y)';
  // The plain form drops headings, label lines, images and rules, and joins what is left with a
  // dot. Underscores inside a word aren't emphasis.
  expect(markdownToPlain(`${notes}\n---`)).toBe('A bold and quiet snake_case_name · See this');
  expect(markdownToText(notes)).toBe('Title Label: A bold and quiet snake_case_name See this');
});

test.each([
  ['\n# C# *mods* ##\nIntro\n\n- a\n- b', { heading: 'C# mods', intro: 'Intro', rest: '- a\n- b' }],
  ['Only this.', { heading: null, intro: '', rest: 'Only this.' }],
  [`${'x'.repeat(421)}\n1. a`, { heading: null, intro: '', rest: `${'x'.repeat(421)}\n\n1. a` }],
])('notes are split for the reader (%#)', (markdown, split) => {
  // A short paragraph becomes the intro only if something follows it. One of 421 characters stays
  // in the rest, parted from the list by a blank line.
  expect(splitNotes(markdown)).toEqual(split);
});

test.each([
  ['Crash fix, crash', ' CRASH ', '[Crash] fix, [crash]'],
  ['aaa', 'aa', '[aa]a'],
  ['c++ (beta)', '+ (', 'c+[+ (]beta)'],
  ['İİ map 🎮 map', 'map', 'İİ [map] 🎮 [map]'],
  ['İz', 'i', '[İ]z'],
  ['plain', ' ', 'plain'],
])('in "%s" the query "%s" is marked', (text, query, marked) => {
  // Matches don't overlap, so "aa" marks "aaa" once, and signs such as "+" and "(" are taken
  // literally. Lowercasing "İ" makes it longer, so positions found in lowercased text can't be
  // used on the original as they are.
  const parts = splitMatches(text, normalizeQuery(query));
  expect(parts.map((part) => (part.hit ? `[${part.text}]` : part.text)).join('')).toBe(marked);
});

test('dates are told from the day on which the page was opened', () => {
  const { day, month, ago } = createDates('en-US', march(20, 1));
  // Whole days count, not hours: 23:00 on the 19th is only two hours before, yet it is
  // "yesterday". Ten days back rounds to one week, since 10 / 7 is about 1.4.
  expect([march(20), march(19, 23), march(10), march(-25), march(-400), 0].map(ago)).toEqual([
    'today',
    'yesterday',
    'last week',
    'last month',
    'last year',
    '',
  ]);
  // The year appears only when it differs from the current one, and a time of 0 means no date.
  expect([day(march(3)), day(march(-60)), day(0)]).toEqual(['Mar 3', 'Dec 30, 2024', '']);
  expect([month('2025-01'), month('2024-12')]).toEqual(['January', 'December 2024']);
});

test('names are shortened at a subtitle, not at a hyphen', () => {
  // A name with nothing before the colon is kept whole, as cutting it would leave an empty name.
  expect(['Half-Light: Dawn', 'Tide – Two', ': x'].map(shortName)).toEqual(['Half-Light', 'Tide', ': x']);
  expect(['the last-of us', '7 Days', '?!'].map(initials)).toEqual(['TL', '7D', '?']);
});
