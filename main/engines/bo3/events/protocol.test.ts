/*
 * Tests three things together: how the protocol resource is parsed, how one event is validated
 * against it, and how viewer names are cleaned. The shipped JSON is read once as text, and the
 * schema cases each parse a fresh copy in which one event is replaced. The test with the damaged
 * file goes through the real path on disk, and its order matters: the faulty file must come first,
 * because a protocol that was once accepted stays cached in the module.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { expect, test } from 'vitest';
import { testEngineHost } from '../../../mods/testing/engine-host.ts';
import { sanitizeBlackOps3Viewer } from './envelope.ts';
import { validateBlackOps3Event } from './event.ts';
import { parseRuntimeProtocol } from './parse-protocol.ts';
import { runtimeProtocolPath } from './runtime-protocol.ts';

/**
 * Relative to the working directory, so the tests have to be started from the folder that holds
 * "resources".
 */
const SHIPPED = 'resources/call-of-duty-zombies/black-ops-3-runtime-protocol.json';
const shippedText = await readFile(SHIPPED, 'utf8');

type Raw = { events: Record<string, { arguments: object[]; argumentOrder?: string }> };
/** The shipped file with the event "give_ammo" in another form. */
function withEvent(event: object): Raw {
  const raw: Raw = JSON.parse(shippedText);
  // The key exists already, so the number of events stays at 108 and only the event's own fault
  // can show. The empty default for arguments lets a case name just the field it is about.
  return { ...raw, events: { ...raw.events, give_ammo: { arguments: [], ...event } } };
}
/**
 * Valid as it stands: 0, 5 and 10 can be reached in steps of 5, which is why a default of 3 is
 * refused below.
 */
const range = { name: 'amount', label: 'Amount', default: 5, minimum: 0, maximum: 10, step: 5 };

// A fault of null means that the event must be accepted.
test.each([
  [{ arguments: [range] }, null],
  [{ arguments: [{ ...range, default: 3 }] }, 'event give_ammo.amount has an invalid step or default'],
  [
    { arguments: [{ ...range, options: [5] }] },
    'event give_ammo.arguments[0] contains unexpected fields: minimum, maximum, step',
  ],
  [
    { arguments: [{ ...range, name: 'viewer' }] },
    'event give_ammo.arguments[0].name reuses a reserved parameter',
  ],
  [{ arguments: [range, range] }, 'event give_ammo repeats argument amount'],
  [
    { arguments: [range], argumentOrder: 'ascending' },
    'event give_ammo.argumentOrder requires two arguments',
  ],
  [{ fixedTarget: 'everybody' }, 'event give_ammo.fixedTarget must be streamer or all'],
])('an event %o is judged by the schema', (event, fault) => {
  const parse = () => parseRuntimeProtocol(withEvent(event));
  if (fault) expect(parse).toThrow(`Black Ops III runtime protocol resource is invalid: ${fault}`);
  else expect(parse).not.toThrow();
});

test('a damaged file is refused until it is mended, and then events are checked against it', async () => {
  await testEngineHost();
  const path = runtimeProtocolPath();
  await mkdir(dirname(path), { recursive: true });
  const { events, ...rest } = JSON.parse(shippedText);
  const { give_ammo: _, ...fewer } = events;
  await writeFile(path, JSON.stringify({ ...rest, events: fewer }));
  // The failed parse leaves nothing in the cache, so the next call reads the mended file from the
  // disk.
  expect(() => validateBlackOps3Event('give_points')).toThrow('expected 108 events, received 107');
  await writeFile(path, shippedText);

  // Spaces and leading zeros are dropped (" 0700 " gives 700), the unknown parameter is ignored,
  // and unused places in values are filled with 0.
  expect(validateBlackOps3Event('give_points', { amount: ' 0700 ', viewer: ' Zoë ', other: 'x' })).toEqual({
    command: 'give_points',
    target: 'streamer',
    values: [700, 0, 0],
    viewer: 'Zoe',
  });
  // Its target is fixed, whatever is given.
  expect(validateBlackOps3Event('world_fog', { target: 'nobody', duration: ' ' })).toMatchObject({
    target: 'all',
    values: [30, 0, 0],
  });
  // "constructor" exists on every plain object's prototype, so a careless lookup would find it.
  // The amount 150 lies within 100 to 10000 and fails only on the increment.
  const refusals: [string, Record<string, string>, string][] = [
    ['constructor', {}, 'Unknown Black Ops III Zombies event: constructor'],
    ['give_points', { target: 'Streamer' }, 'Target must be either streamer or all players.'],
    ['give_points', { amount: '7.0' }, 'Amount must be a whole number.'],
    ['give_points', { amount: '1e3' }, 'Amount must be a whole number.'],
    ['give_points', { amount: '9'.repeat(20) }, 'Amount is outside the supported number range.'],
    ['give_points', { amount: '50' }, 'Amount must be between 100 and 10000.'],
    ['give_points', { amount: '150' }, 'Amount must use increments of 100.'],
    ['take_weapon', { slot: '4' }, 'Weapon slot is not one of the available choices.'],
    [
      'give_random_points',
      { lowest: '2000', highest: '1000' },
      'The lowest value cannot be higher than the highest value.',
    ],
  ];
  for (const [command, params, message] of refusals) {
    expect(() => validateBlackOps3Event(command, params)).toThrow(message);
  }
});

// The last name has 27 characters; its first 23 remain, without the space that followed them.
test.each([
  ['a<>b', 'a b'],
  ['HIDDEN', ''],
  ['{nickname}', ''],
  ['🎁🎁', ''],
  ['a|b"\n; quit', 'a b quit'],
  ['abcdefghijklmnopqrstuvw xyz', 'abcdefghijklmnopqrstuvw'],
])('the viewer %j is called %j in the game', (raw, name) => {
  expect(sanitizeBlackOps3Viewer(raw)).toBe(name);
});
