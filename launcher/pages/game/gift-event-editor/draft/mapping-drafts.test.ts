/*
 * Checks the way from a stored rule to an editable draft and on to the payload that is saved.
 * Small command fixtures cover parameter cleaning, defaults for a new draft, clamping per trigger
 * and engine, and the comparison that decides whether anything changed.
 */
import { expect, test } from 'vitest';
import { normalizeParams, parseParams } from '#launcher/features/pickers/commands/command-params.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { commandPace } from '#shared/games/engines.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MappingDraft } from './mapping-drafts.ts';
import { buildMappingPayload, changedKeys, draftFromMapping, newMappingDraft } from './mapping-drafts.ts';

const command = (id: string, fields?: unknown): GameCommand => ({
  id,
  gameId: 'isles',
  code: id,
  enabled: id !== 'off',
  fields: fields === undefined ? undefined : JSON.stringify(fields),
});
const fields = [{ name: 'amount', defaultValue: '5' }, { name: 'target' }];
/**
 * The four commands differ in what matters here: a list of fields, no fields at all, switched off,
 * and fields that are JSON but not a list.
 */
const commands = [command('gulls', fields), command('plain'), command('off', fields), command('odd', {})];
const pc = { isKeyboard: false, minLikes: 15, commands };
const options = { minLikes: 15, priorityDefault: 50 };
/**
 * Holds no optional fields, so a draft made from it shows the defaults.
 */
const stored: TriggerMapping = { id: 'r', gameId: 'isles', trigger: 'follower', enabled: true };

// An emptied `amount` is left out, while one that was never given gets its default of 5. Names
// outside the field list are dropped, but a command without a list keeps whatever it is given.
test.each([
  ['gulls', { amount: '', target: 'me', z: '1' }, '{"target":"me"}'],
  ['gulls', { target: 'me' }, '{"amount":"5","target":"me"}'],
  ['plain', { z: '1' }, '{"z":"1"}'],
  ['plain', {}, null],
  ['odd', { z: '1' }, null],
  [null, { z: '1' }, null],
])('of the parameters of %s, %o is stored as %s', (id, values, text) => {
  expect(normalizeParams(id, values, commands)).toBe(text);
});

test('stored parameters are read as texts, whatever they are', () => {
  expect(parseParams('{"n":1,"gone":null,"t":"x"}')).toEqual({ n: '1', t: 'x' });
  for (const text of ['[1]', 'no json', '', null]) expect(parseParams(text)).toEqual({});
});

test('a new gift event takes only a command that is on, and the values of its fields', () => {
  const start = (initialCommandId: string) =>
    newMappingDraft({
      ...options,
      commands,
      initialCommandId,
      initialParams: { amount: '', target: 'me', z: '1' },
    });
  // Here the empty `amount` falls back to 5, unlike in `normalizeParams`, where an emptied value
  // stays out.
  expect(start('gulls')).toMatchObject({ commandId: 'gulls', commandParams: { amount: '5', target: 'me' } });
  expect(start('off')).toMatchObject({ commandId: null, commandParams: {} });
});

test.each<[string, Partial<MappingDraft>, object, object]>([
  ['a follower', {}, {}, { giftId: null, chatCommand: null, userCooldownMs: 0, likesRequired: 15 }],
  ['a share', { trigger: 'share' }, {}, { userCooldownMs: 900, cooldownMs: 0, subscribersOnly: false }],
  ['chat', { trigger: 'chat_command' }, {}, { chatCommand: 'Jump', cooldownMs: 900, subscribersOnly: true }],
  [
    'likes in Roblox',
    { trigger: 'like' },
    { minLikes: commandPace('roblox').minLikes },
    { likesRequired: 45 },
  ],
  ['no number of likes', { likesRequired: Number.NaN }, {}, { likesRequired: 15 }],
  [
    'a key',
    { keyboardDurationMs: 0, commandId: 'gulls' },
    { isKeyboard: true },
    { keyboardKeys: ['a'], keyboardDurationMs: 1, commandId: null, commandParams: null },
  ],
])('%s is stored without what it has no use for, and within its bounds', (_, change, where, payload) => {
  // Fills in gift, keys, chat and cooldown values at once, so that a null or 0 in the payload
  // proves that the field was dropped rather than never set.
  const draft: MappingDraft = {
    ...draftFromMapping(stored, options),
    giftId: 'rose',
    keyboardKeys: ['a'],
    chatCommand: ' Jump ',
    cooldownMs: 900,
    userCooldownMs: 900,
    subscribersOnly: true,
    ...change,
  };
  expect(buildMappingPayload(draft, { ...pc, ...where })).toMatchObject(payload);
});

test('a stored rule that was only looked at has no changes', () => {
  const rule: TriggerMapping = {
    ...stored,
    commandId: 'gulls',
    commandParams: '{"amount":"2"}',
    eventPool: {
      pick: 1,
      weighted: true,
      events: ['gulls', 'plain'].map((commandId) => ({ commandId, commandParams: null, weight: 3 })),
    },
  };
  // Builds a new payload on each call, so the comparison can't pass just because both sides share
  // the same objects.
  const payload = () => buildMappingPayload(draftFromMapping(rule, options), pc);
  expect(changedKeys(payload(), payload())).toEqual([]);
  expect(payload().eventPool).toMatchObject({
    pick: 1,
    weighted: true,
    events: [{ weight: 3 }, { weight: 3 }],
  });
  // The result follows the key order of the first payload, in which `volume` stands before
  // `enabled`.
  expect(changedKeys(payload(), { ...payload(), volume: 0.5, enabled: false })).toEqual([
    'volume',
    'enabled',
  ]);
});
