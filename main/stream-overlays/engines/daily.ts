import type { DayStateStore } from '../day-store.ts';

/** A value that is recreated when the local day has changed. */
export function daily<T>(store: DayStateStore, make: () => T): () => T {
  let held: { day: string; value: T } | undefined;
  return () => {
    const day = store.day();
    if (held?.day !== day) held = { day, value: make() };
    return held.value;
  };
}
