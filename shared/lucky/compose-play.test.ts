/*
 * These tests run `composeLuckyPlay` from raw entries to the finished message and plan, then check
 * some helpers on their own: dealing, odds labels, picture addresses and command lookup. Two local
 * builders supply defaults, so a test spells out just the fields it is about. The draw and the
 * seed are fixed, which makes results repeatable without mocks. A composed play is null when
 * nothing can win, so the tests unwrap it before reading the message.
 */
import { expect, test } from 'vitest';
import { sanitizeLuckyImageUrl } from './addresses.ts';
import type { LuckyItemInput } from './build-message.ts';
import type { LuckyComposeInput } from './compose-play.ts';
import { composeLuckyPlay } from './compose-play.ts';
import { buildDeck } from './deck.ts';
import { luckyCatalog, resolveLuckyCommand } from './eligibility.ts';
import { formatLuckyOdds } from './odds.ts';
import { luckyText, luckyUpNextNames } from './on-stream-text.ts';
import { planTimeline } from './plan/plan-timeline.ts';

/**
 * Ids and labels count from 0, so the last of 20 is `e19`. `fields` is spread last and lands on
 * every entry alike.
 */
const entries = (count: number, fields: Partial<LuckyItemInput> = {}): LuckyItemInput[] =>
  Array.from({ length: count }, (_, n) => ({ id: `e${n}`, label: `Entry ${n}`, weight: 10, ...fields }));

const compose = (input: Partial<LuckyComposeInput<LuckyItemInput>>) =>
  composeLuckyPlay({
    playId: 'play',
    kind: 'wheel',
    profileGameId: 'game',
    style: {},
    entries: entries(3),
    // A draw of 0 falls within the first weight, so `e0` wins unless `winnerId` says otherwise.
    randomInt: () => 0,
    seed: 7,
    ...input,
  });

test('a hand of cards is a sample with the odds of the whole profile, and its receiver plans it alike', () => {
  // Twenty entries of weight 10 give each 10 / 200 = 5%. Odds taken from the seven dealt cards
  // would read 14%.
  const play = compose({
    kind: 'cards',
    style: { design: 'fan' },
    entries: entries(20),
    winnerId: 'e19',
    pace: 0.1,
  });
  if (!play) throw new Error('No play');
  const { message, plan } = play;
  expect(message.items.map(({ oddsLabel }) => oddsLabel)).toEqual(Array(7).fill('5%'));
  expect(message.items.map(({ id }) => id)).toContain('e19');
  // The receiver has no plan of its own, only the message. Planning again from its seed, pace and
  // items must give the same times, or the overlay would drift from the sender's schedule.
  expect(planTimeline({ ...message, holdMs: message.style.holdMs })).toEqual(plan);
});

test('heavy entries are dealt more often than light ones', () => {
  const eligible = [...entries(8, { weight: 1 }), { id: 'heavy', weight: 100 }];
  // With `e0` holding one of two places, seven light cards and the heavy one compete for the
  // other. The heavy one gets it with a chance of 100 / 107, about 187 of 200 decks, so 170 leaves
  // room for chance.
  const decks = Array.from({ length: 200 }, (_, seed) =>
    buildDeck({ eligible, winnerId: 'e0', maxCards: 2, seed }),
  );
  expect(decks.every((deck) => deck?.items[deck.winnerSlot]?.id === 'e0')).toBe(true);
  expect(decks.filter((deck) => deck?.items.some(({ id }) => id === 'heavy')).length).toBeGreaterThan(170);
});

test('only an entry with a weight can win', () => {
  expect(compose({ entries: entries(3, { weight: 0 }) })).toBeNull();
  expect(compose({ entries: [...entries(1), { id: 'off', weight: 0 }], winnerId: 'off' })).toBeNull();
});

test('too many entries make an orbit a classic wheel, and never push the winner out', () => {
  // The winner is the last of 25 and lies beyond the 20 that fit, so it takes the final place
  // after `e18`.
  const { message } = compose({ style: { design: 'orbit' }, entries: entries(25), winnerId: 'e24' }) ?? {};
  expect(message).toMatchObject({ design: 'classic', style: { design: 'classic' }, items: { length: 20 } });
  expect(message?.items.slice(-2)).toMatchObject([{ id: 'e18' }, { id: 'e24' }]);
});

test('texts are cut to one line, and a message that is too large loses its pictures', () => {
  // Each address is 591 characters but about 1,731 bytes in UTF-8, so twenty of them come to some
  // 34 kB.
  const imageUrl = `https://pics.example/${'あ'.repeat(570)}`;
  const { message } =
    compose({
      entries: entries(20, { imageUrl, label: ` two\n lines ${'x'.repeat(100)}`, audioUploadId: 'bell' }),
      localize: {
        upNextNames: [' ', 'Mia', 'Leo', 'Kai'],
        upNextMore: 2,
        catalogItemIds: ['e1', 'gone', 'e1'],
      },
    }) ?? {};
  expect(message?.items[0]).toMatchObject({ label: `two lines ${'x'.repeat(53)}…`, imageUrl: null });
  expect(message).toMatchObject({ winnerAudioUploadId: 'bell', localize: { catalogItemIds: ['e1'] } });
  // Six people wait in the input, four listed and two more. Two are named, which leaves four for
  // the count.
  expect(message?.localize && luckyUpNextNames(message.localize)).toBe('Mia, Leo +4');
  // `$&` is a pattern to `String.replace`, and `{name}` is the placeholder itself; a viewer's name
  // holding either must come out as typed.
  expect(luckyText.attribution('wheel', '$& {name}')).toBe('Spun by $& {name}');
});

// 1/200 is 0.5%, which rounds up to 1%, while 1/300 rounds to 0 and needs the "<1%" wording.
test.each([
  [1 / 3, '33%'],
  [1 / 200, '1%'],
  [1 / 300, '<1%'],
  [199 / 200, '>99%'],
  [1.2, '100%'],
  [Number.NaN, '0%'],
])('the chance %f reads %s', (fraction, text) => {
  expect(formatLuckyOdds(fraction)).toBe(text);
});

test.each([
  ['HTTPS://pics.example/a.png', true],
  ['/banner-overlays/commands/isles/storm.png', true],
  ['/banner-overlays/commands/a/../../x.png', false],
  ['/banner-overlays/commands/Storm.png', false],
  ['http://pics.example/a.png', false],
  ['https://pics.example/a").png', false],
  [`https://pics.example/${'a'.repeat(580)}`, false],
])('the picture %s is kept: %s', (url, isKept) => {
  expect(sanitizeLuckyImageUrl(url)).toBe(isKept ? url : null);
});

test('a command is found by its id, else by the first of its code; one that is switched off is not replaced', () => {
  const storm = (id: string, enabled = true) => ({ id, gameId: 'game', code: 'storm', enabled });
  const { byId, byCode } = luckyCatalog('game', null, [storm('first'), storm('second'), storm('off', false)]);
  const found = (commandId: string) =>
    resolveLuckyCommand({ commandId, commandCode: 'storm' }, byId, byCode)?.id;
  // `off` is found by its id, so its code is not tried and the result is null, although `first`
  // shares that code.
  expect(['second', 'gone', 'off'].map(found)).toEqual(['second', 'first', undefined]);
});
