/*
 * Runs the queue's functions on plain state, without React. Each call returns the next state,
 * which the tests carry forward themselves.
 */
import { expect, test } from 'vitest';
import type { WelcomeQueueState } from './welcome-queue.ts';
import { complete, EMPTY, markShown, register, unregister, viewFor } from './welcome-queue.ts';

/** Registers `news` before the sheet that asks for name and country. */
const both = () => register(register(EMPTY, 'news', ['whatsnew'], 1), 'setup', ['account', 'country'], 2);
const place = (state: WelcomeQueueState, id: string) => {
  const { active, position, total, next } = viewFor(state, id);
  return active ? `${position} of ${total}, then ${next}` : 'waits';
};

test('questions come before news, one at a time, with one count for all', () => {
  let state = both();
  // `setup` registered second but goes first, because `account` ranks before `whatsnew`. The total
  // is 0 done plus 3 pending.
  expect([place(state, 'setup'), place(state, 'news')]).toEqual(['1 of 3, then country', 'waits']);
  state = complete(state, 'setup', 'account');
  expect(place(state, 'setup')).toBe('2 of 3, then whatsnew');
  state = complete(state, 'setup', 'country');
  expect(place(state, 'news')).toBe('3 of 3, then null');
  // With no step left, `settle` returns the `EMPTY` object itself, so the count starts afresh.
  expect(complete(state, 'news', 'whatsnew')).toBe(EMPTY);
});

test('whoever is on screen keeps it, and what closes unfinished counts as done', () => {
  let state = markShown(register(EMPTY, 'news', ['whatsnew'], 1), 'news');
  // `account` ranks first, yet `news` is already marked as shown and keeps its turn.
  state = register(state, 'setup', ['account'], 2);
  expect([place(state, 'news'), place(state, 'setup')]).toEqual(['1 of 2, then account', 'waits']);
  // Leaving from the front moves `whatsnew` to the done steps, so `setup` stands at 1 + 1 = 2 and
  // the total remains 2.
  state = unregister(state, 'news');
  expect(place(state, 'setup')).toBe('2 of 2, then null');
});
