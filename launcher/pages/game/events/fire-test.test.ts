/*
 * Checks the text that a test of a rule ends with, what it sends, and how placeholders are filled.
 * `fire` runs one rule against a sender that records the codes and fails on request. The timers
 * are fake, so spaced and delayed sends take no real time, but a test has to move the clock or
 * stop the run before it awaits the result.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { fireTest } from './fire-test.ts';
import { testParams } from './test-params.ts';

beforeEach(() => void vi.useFakeTimers());

/**
 * The id equals the code, so the codes that were sent can be compared with the ids in a rule.
 */
const command = (code: string, enabled = true): GameCommand => ({ id: code, gameId: 'isles', code, enabled });
const commandsById = new Map(['gulls', 'fog', 'crab'].map((code) => [code, command(code)]));
// In the map but switched off, unlike 'gone' below, which isn't in the map at all.
commandsById.set('off', command('off', false));
const pool = (...ids: string[]) => ({
  pick: 2,
  weighted: false,
  events: ids.map((commandId) => ({ commandId, commandParams: null, weight: 10 })),
});

/**
 * `failing` counts sends from 1, because the code is recorded before the check: [2] fails the
 * second send.
 */
function fire(rule: Partial<TriggerMapping>, failing: readonly number[] = []) {
  const stop = new AbortController();
  const sent: string[] = [];
  const playSound = vi.fn();
  const result = fireTest(
    { id: 'r', gameId: 'isles', trigger: 'follower', enabled: true, commandId: 'gulls', ...rule },
    {
      commandsById,
      async send({ code }) {
        sent.push(code);
        return failing.includes(sent.length) ? { ok: false, message: 'Busy' } : { ok: true, message: 'Sent' };
      },
      playSound,
      spacingMs: 100,
      signal: stop.signal,
    },
  );
  return { result, sent, playSound, stop: () => stop.abort() };
}

test.each<[string, Partial<TriggerMapping>, number[]]>([
  ['✓ Sent', {}, []],
  ['✓ Sent 3×', { recurrence: 3 }, []],
  ['✗ Sent 2/3: Busy', { recurrence: 3 }, [2]],
  ['✗ Busy', { recurrence: 2 }, [1, 2]],
  ['✓ Sent', { eventPool: pool('off', 'gone') }, []],
])('a test says "%s" for %o', async (text, rule, failing) => {
  const { result, playSound } = fire(rule, failing);
  await vi.runAllTimersAsync();
  expect(await result).toBe(text);
  // The sound plays once per test, whether the rule sends once or three times and even when each
  // send fails.
  expect(playSound).toHaveBeenCalledOnce();
});

test('a random choice names what it drew, and draws only what is on', async () => {
  const { result, sent } = fire({ eventPool: pool('fog', 'off', 'crab') });
  await vi.runAllTimersAsync();
  expect(await result).toBe(`✓ Picked ${sent.join(', ')}`);
  // Two draws from two enabled commands give both, but in random order, hence the sorting. The
  // text above keeps the order in which they were sent.
  expect(sent.toSorted()).toEqual(['crab', 'fog']);
});

test('a long test ends when it is stopped, and tells how far it came', async () => {
  const long = fire({ recurrence: 10_000 });
  // With 100 ms between sends, they fall at 0, 100 and 200 ms, so three are out after 250 ms.
  await vi.advanceTimersByTimeAsync(250);
  long.stop();
  expect(await long.result).toBe('✓ Sent 3×');
  // Stopped while still waiting for its delay, the test sends nothing and has no text to show.
  const late = fire({ delayMs: 5000 });
  late.stop();
  expect(await late.result).toBeNull();
  expect(late.sent).toEqual([]);
});

test('placeholders are filled for the test viewer, and defaults where the rule has nothing', () => {
  const fields = JSON.stringify([
    { name: 'amount', defaultValue: '5' },
    { name: 'empty', defaultValue: '' },
  ]);
  const raw = { normalizeNicknames: false, stripEmoji: false };
  // The double space survives as both clean-ups are off, and the field with an empty default is
  // left out. The `$&` in the address must come through literally, although a replacement string
  // would read it as the matched text.
  expect(
    testParams({ fields }, '{"sign":"Hi  {NickName}","face":"{userPicture}"}', raw, 'https://a/$&'),
  ).toEqual({
    amount: '5',
    sign: 'Hi  Kelvori',
    face: 'https://a/$&',
  });
  expect(testParams({}, null, raw, '')).toBeNull();
});
