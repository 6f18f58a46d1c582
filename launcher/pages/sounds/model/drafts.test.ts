/*
 * Checks the draft helpers and the wording of rules: the way from a stored rule to a payload, the
 * problems of a draft, overlapping price ranges, and the texts for gifts, waits and pictures.
 * Drafts start from the defaults with a small preset on top, so each case names just the fields
 * that matter to it.
 */
import { expect, test } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { SoundboardMapping } from '#shared/rules/effects.ts';
import type { Problem, SoundDraft } from './drafts.ts';
import {
  coinOverlaps,
  newScareDraft,
  newSoundDraft,
  scareProblems,
  soundDraftOf,
  soundPayload,
  soundProblems,
  withTrigger,
} from './drafts.ts';
import { mappingName, shownPictureName, waitText } from './words.ts';

const tier = (id: string, minCoins: number, maxCoins: number | null) =>
  partial<SoundboardMapping>({
    id,
    trigger: 'gift_value',
    giftId: null,
    chatCommand: null,
    minCoins,
    maxCoins,
  });

test('a price range survives the editor, and is not sent with another trigger', () => {
  const draft = soundDraftOf(tier('a', 5000, null));
  expect(soundPayload(draft)).toMatchObject({
    trigger: 'gift_value',
    giftId: null,
    minCoins: 5000,
    maxCoins: null,
  });

  // The draft keeps its 'value' mode after the switch, so this shows that the trigger decides
  // whether the price range is sent.
  const chat = soundPayload({ ...draft, ...withTrigger(draft, 'chat_command'), chatCommand: ' !boo ' });
  expect(chat).toMatchObject({ trigger: 'chat_command', chatCommand: '!boo' });
  expect(chat).not.toHaveProperty('minCoins');
});

// The boolean says whether the sound is in the library. The follower row has zero coins in 'value'
// mode and still no problem, because the range counts only for the gift trigger.
test.each<[Partial<SoundDraft>, boolean, Problem[]]>([
  [{ giftMode: 'value', minCoins: 500, maxCoins: 100 }, false, ['coins', 'sound']],
  [{ giftMode: 'value', minCoins: 0 }, true, ['coins']],
  [{ giftMode: 'value', minCoins: 5000, maxCoins: null }, true, []],
  [{ trigger: 'follower', giftMode: 'value', minCoins: 0 }, true, []],
  [{ trigger: 'chat_command', chatCommand: '  ' }, true, ['chat']],
  [{ audioUploadId: 'deleted' }, false, ['sound']],
])('the problems of %o', (preset, hasSound, problems) => {
  expect(soundProblems(newSoundDraft(preset), hasSound)).toEqual(problems);
});

test('a scare needs a picture or a sound', () => {
  expect(scareProblems(newScareDraft(), false)).toEqual(['media']);
  expect(scareProblems(newScareDraft(), true)).toEqual([]);
  expect(scareProblems(newScareDraft({ mediaUrl: 'a.png' }), false)).toEqual([]);
});

test('ranges that touch overlap, and a rule never overlaps itself', () => {
  const own = tier('own', 100, 499);
  const rules = [own, tier('below', 1, 99), tier('touching', 499, 999), tier('open', 50, null)];
  // 100 to 499 meets 499 to 999 at one price and lies wholly within 50 and up. The range 1 to 99
  // ends one coin short of it.
  expect(coinOverlaps(soundDraftOf(own), rules).map(({ min }) => min)).toEqual([499, 50]);
});

test('a gift that left the catalogue is not named like any gift', () => {
  // The catalogue is empty both times, so only the `giftId` makes the difference: one that can't
  // be found against none at all.
  expect(mappingName(newSoundDraft({ giftId: 'gone' }), new Map())).toBe('Unavailable');
  expect(mappingName(newSoundDraft(), new Map())).toBe('Any gift');
});

test('waits read in their largest whole unit', () => {
  // 90 s is no whole number of minutes and 90 min no whole number of hours, so both keep the
  // smaller unit. Seconds are the smallest and may have a fraction.
  expect([0, 1500, 90_000, 5_400_000, 7_200_000].map(waitText)).toEqual([
    '0 s',
    '1.5 s',
    '90 s',
    '90 min',
    '2 h',
  ]);
});

// The lone percent sign is no valid escape and would make decodeURIComponent throw, so that name
// is expected unchanged. A name of just hex digits and dashes is not shown.
test.each([
  ['/pictures/My%20Ghost.png?v=2', 'My Ghost.png'],
  ['/pictures/100%.png', '100%.png'],
  ['/pictures/0A1b2c3d-4e5f-6789.png', null],
])('the picture at %s is shown as %s', (url, name) => {
  expect(shownPictureName(url)).toBe(name);
});
