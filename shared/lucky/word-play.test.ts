/*
 * Checks that a play composed in English comes out in German, except for what people wrote
 * themselves. 'Low gravity' serves as a catalogue name, as the streamer's own label and as a
 * nickname, so its role alone decides whether it is translated.
 */
import { expect, test } from 'vitest';
import { fillParams } from '../text-key.ts';
import { composeLuckyPlay } from './compose-play.ts';
import { luckyText } from './on-stream-text.ts';
import { wordPlay } from './word-play.ts';

const GERMAN: Record<string, string> = {
  'Low gravity': 'Geringe Schwerkraft',
  'Picked Card!': 'Karte gezogen!',
  'Drawn by {name}': 'Gezogen von {name}',
  'Next up: {names}': 'Als Nächstes: {names}',
  '{value}%': '{value} %',
};
/**
 * A text without a translation comes back as its key, so it would show up in English in the
 * results.
 */
const words = {
  t: (key: string, params = {}) => fillParams(GERMAN[key] ?? key, params),
  tCatalog: (name: string) => GERMAN[name] ?? name,
};

/**
 * A fixed seed and a `randomInt` of 0 keep the play the same on each run. Two entries of weight 1
 * give each odds of 50%.
 */
const play = (title: string) => {
  const composed = composeLuckyPlay({
    playId: 'play',
    kind: 'cards',
    profileGameId: 'game',
    style: { title },
    entries: ['command', 'own'].map((id) => ({ id, label: 'Low gravity', weight: 1 })),
    randomInt: () => 0,
    seed: 7,
    strings: {
      attribution: luckyText.attribution('cards', 'Low gravity'),
      plateTitle: title || luckyText.plateTitle('cards'),
      upNext: luckyText.upNext('Mia'),
    },
    attribution: { nickname: 'Low gravity', avatarUrl: null, source: 'gift' },
    localize: { upNextNames: ['Mia'], upNextMore: 3, catalogItemIds: ['command'] },
  });
  // `expect.unreachable` throws, so a play that couldn't be composed fails the test here.
  return composed?.message ?? expect.unreachable();
};

test('a play is worded anew, but for what the streamer or a viewer wrote', () => {
  const { items, strings } = wordPlay(play(''), words);
  expect(Object.fromEntries(items.map(({ id, label, oddsLabel }) => [id, [label, oddsLabel]]))).toEqual({
    command: ['Geringe Schwerkraft', '50 %'],
    own: ['Low gravity', '50 %'],
  });
  // The English text was made from 'Mia' alone, so the '+3' proves that the line is built anew
  // from `localize`.
  expect(strings).toEqual({
    attribution: 'Gezogen von Low gravity',
    plateTitle: 'Karte gezogen!',
    upNext: 'Als Nächstes: Mia +3',
  });
  // This title equals a text that has a translation, and still stays, because the streamer set it.
  expect(wordPlay(play('Picked Card!'), words).strings.plateTitle).toBe('Picked Card!');
});
