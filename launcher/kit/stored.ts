import type { Observable } from './observable.ts';
import { observable } from './observable.ts';

/** Small preferences of this machine. A window without storage just forgets them. */
export function readStored(key: `kvr:${string}`): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

export function writeStored(key: `kvr:${string}`, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch {
    // Full or switched off.
  }
}

/** What lies under the key, or `undefined` where that is no JSON. */
export function readStoredJson(key: `kvr:${string}`): unknown {
  try {
    return JSON.parse(readStored(key) ?? '');
  } catch {
    return undefined;
  }
}

/** A switch that is stored, and that every view sees at once. */
export function storedFlag(key: `kvr:${string}`): Observable<boolean> {
  const flag = observable(readStored(key) === 'true');
  return {
    ...flag,
    set(next) {
      writeStored(key, String(next));
      flag.set(next);
    },
  };
}
