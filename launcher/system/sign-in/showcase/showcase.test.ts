/*
 * Checks the helpers behind the showcase without rendering anything: which games are picked, where
 * each one stands around the front one, how a day is worded and which news make the list. The
 * tests hand in the current time and all the data themselves.
 */
import { expect, test } from 'vitest';
import type { Changelog, NewsPost } from '#shared/app/content.ts';
import { flowPos, pickFlow } from './flow.ts';
import { relativeDay } from './relative-day.ts';
import { buildWhatsNew } from './whats-new.ts';

const game = (id: string, poster: string | null = `https://art.example/${id}.png`) => ({
  id,
  name: id.toUpperCase(),
  poster,
  banner: null,
  icon: null,
});

test('games with something to tell come first, five at most, and none without a picture', () => {
  const games = ['a', 'b', 'c', 'd', 'e', 'f', 'g'].map((id) => game(id));
  const example = { command: 'Crate rain', description: 'Crates fall.' };
  const examples = new Map([
    ['d', example],
    ['g', example],
    ['bare', example],
  ]);
  // `d` and `g` have an example and move ahead in their given order; `a`, `b` and `c` fill up the
  // five places. `bare` has an example too but no picture, so it drops out.
  const flow = pickFlow([game('bare', null), ...games], examples);
  expect(flow.map(({ id }) => id).join('')).toBe('dgabc');
});

// Positions are listed by index. With 5 games and number 4 in front, index 0 is one step on (1)
// and index 3 one step back (-1). With 4 games the one opposite is equally far both ways and is
// expected at 2, not -2.
test.each([
  [5, 0, [0, 1, 2, -2, -1]],
  [4, 0, [0, 1, 2, -1]],
  [5, 4, [1, 2, -2, -1, 0]],
  [1, 0, [0]],
])('of %i games with number %i in front, each takes the shorter way around', (count, front, positions) =>
  expect(positions.map((_, index) => flowPos(index, front, count))).toEqual(positions),
);

// `Math.round` takes halves upwards: -45 / 30 = -1.5 becomes -1, while 45 / 30 = 1.5 becomes 2.
test.each([
  [0, 'Today'],
  [-1, 'Yesterday'],
  [-10, 'Last week'],
  [-45, 'Last month'],
  [-75, '2 months ago'],
  [-364, '12 months ago'],
  [-365, 'Last year'],
  [45, 'In 2 months'],
])('%i days from now reads "%s"', (days, words) => {
  // Half past midnight against 23:30 makes yesterday only one hour ago, so calendar days have to
  // count and not elapsed hours.
  const now = new Date(2026, 9, 25, 0, 30);
  expect(relativeDay(new Date(2026, 9, 25 + days, 23, 30), 'en', now)).toBe(words);
});

test('the newest four things are told, as far as they have a day, a text and a known game', () => {
  const release = (more: Partial<Changelog>): Changelog => ({
    id: '',
    version: '2.0',
    date: '2026-05-02',
    entries: [{ type: 'fix', text: '' }],
    body: '\n  Calmer seas \nand more',
    ...more,
  });
  const post = (id: string, more: Partial<NewsPost> = {}): NewsPost => ({
    id,
    title: `Post ${id}`,
    body: '',
    publishedAt: '2026-05-02',
    imageUrl: 'http://art.example/plain.png',
    ...more,
  });
  const items = buildWhatsNew(
    [post('1'), post('2', { publishedAt: '2026-06-01' }), post('3', { publishedAt: 'soon' }), post('4')],
    [
      release({}),
      release({ target: 'a', version: '' }),
      release({ target: 'unknown' }),
      release({ body: ' ' }),
      release({ date: '' }),
    ],
    [game('a')],
  );
  // On equal dates releases stay before posts, so `news:1` is fourth and `news:4` falls off the
  // end.
  expect(items.map(({ id, line, thumb, version }) => [id, line, thumb, version])).toEqual([
    ['news:2', '', null, null],
    ['cl:desktop:2.0', 'Calmer seas', null, '2.0'],
    ['cl:a:', 'Calmer seas', 'https://art.example/a.png', null],
    ['news:1', '', null, null],
  ]);
});
