/*
 * Stands in for a remote write under fake timers. `send` records the value and returns a promise
 * that stays pending until `accept` or `refuse` names that value. Both let fake time pass before
 * and after settling it, so the code under test has reacted once they resolve.
 */
import { act } from '@testing-library/react';
import { vi } from 'vitest';

/** Lets fake time pass, and React follow. */
export const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms).then(() => {}));

/** A service that answers each write only when the test says so. */
export function heldWrites<T>() {
  const sent: T[] = [];
  const open = new Map<T, { resolve(answer: T): void; reject(error: Error): void }>();
  async function answer(value: T, how: (write: NonNullable<ReturnType<typeof open.get>>) => void) {
    await pass();
    const write = open.get(value);
    if (!write) throw new Error(`${value} is not under way`);
    // Taken out before it settles, so answering one write twice throws.
    open.delete(value);
    how(write);
    await pass();
  }
  return {
    sent,
    send: (value: T) =>
      new Promise<T>((resolve, reject) => {
        sent.push(value);
        open.set(value, { resolve, reject });
      }),
    accept: (value: T, stored = value) => answer(value, ({ resolve }) => resolve(stored)),
    refuse: (value: T) => answer(value, ({ reject }) => reject(new Error(`Refused ${value}`))),
  };
}
