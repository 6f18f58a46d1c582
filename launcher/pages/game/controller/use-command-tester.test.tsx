// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import { useCommandTester } from './use-command-tester.ts';

// The results disappear after a set time, so the tests move the clock themselves instead of
// waiting.
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const game = { id: 'harbor', engine: 'unreal' } as CatalogGame;
/**
 * 'constructor' is a name that plain objects inherit. Its default is empty, so it must be missing
 * from the sent params, and looking it up carelessly would bring in the inherited function.
 */
const fields = JSON.stringify([
  { name: 'amount', defaultValue: 5 },
  { name: 'constructor', defaultValue: '' },
]);
const commandOf = (id: string, rest: Partial<GameCommand> = {}) =>
  ({ id, code: id, enabled: true, ...rest }) as GameCommand;
const crate = commandOf('crate', { fields });
/**
 * 'wave' and 'crate' have no category and end up together under the empty name.
 */
const commands = [commandOf('wave'), crate, commandOf('fog', { category: 'Weather' })];

/**
 * The options are built once, outside the hook's callback, so each render gets the same objects.
 */
function open(sendGameCommand = vi.fn(async () => ({ success: true, message: '', resultCode: 0 }))) {
  const options = { game, liveGame: game, commands, sendGameCommand };
  return { ...renderPageHook(() => useCommandTester(options)), sendGameCommand };
}

test('a test sends what was typed, else the defaults, and its result goes after three seconds', async () => {
  const { result, sendGameCommand } = open();
  // The group without a category comes last, although its first command leads the list.
  expect(result.current.entries.map(([category]) => category)).toEqual(['Weather', '']);
  await act(() => result.current.handleTest(crate));
  expect(sendGameCommand).toHaveBeenLastCalledWith(expect.objectContaining({ params: { amount: '5' } }));
  result.current.handleCommandFieldChange('crate', 'amount', '7');
  // Two of the first result's three seconds pass before the second test. If the first timer were
  // still running, it would clear the new result one second later, and the check after 2999 ms
  // would fail.
  await act(() => vi.advanceTimersByTimeAsync(2000));
  await act(() => result.current.handleTest(crate));
  expect(sendGameCommand).toHaveBeenLastCalledWith(expect.objectContaining({ params: { amount: '7' } }));

  await act(() => vi.advanceTimersByTimeAsync(2999));
  expect(result.current.testStates.get('crate')?.result).toEqual({ ok: true, message: 'Sent' });
  // The last millisecond completes the three seconds, and the whole entry goes, not just its
  // result.
  await act(() => vi.advanceTimersByTimeAsync(1));
  expect(result.current.testStates.size).toBe(0);
});

// The two ways to fail: a reply without a message gets the general sentence, and a rejection shows
// the error's own text.
test.each([
  [async () => ({ success: false, message: '', resultCode: 1 }), 'Command failed'],
  [() => Promise.reject(new Error('The mod is away')), 'The mod is away'],
])('a failed test says why', async (send, message) => {
  const { result } = open(vi.fn(send));
  await act(() => result.current.handleTest(crate));
  expect(result.current.testStates.get('crate')?.result).toEqual({ ok: false, message });
});
