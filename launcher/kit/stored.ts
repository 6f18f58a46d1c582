import type { Observable } from './observable.ts';
import { observable } from './observable.ts';

type StoredKey = `kvr${':' | '.'}${string}`;

/** Small local preferences. Without storage they are simply not kept. */
export function readStored(key: StoredKey): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Null removes the key. */
export function writeStored(key: StoredKey, value: string | null): void {
  try {
    if (value === null) localStorage.removeItem(key);
    else localStorage.setItem(key, value);
  } catch {
    // Storage is full or disabled.
  }
}

/** The parsed value, or `undefined` for invalid JSON. */
export function readStoredJson(key: StoredKey): unknown {
  try {
    return JSON.parse(readStored(key) ?? '');
  } catch {
    return undefined;
  }
}

/** A switch that every view sees at once. The key holds `on` while it is on, and is removed otherwise. */
export function storedFlag(key: StoredKey, on = 'true'): Observable<boolean> {
  const flag = observable(readStored(key) === on);
  return {
    ...flag,
    set(next) {
      writeStored(key, next ? on : null);
      flag.set(next);
    },
  };
}
