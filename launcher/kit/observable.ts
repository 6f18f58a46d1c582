import { useSyncExternalStore } from 'react';

export interface Emitter<T> {
  /** Answers the function that ends it. */
  on(listener: (event: T) => void): () => void;
  /** Calls every listener at once, the oldest first. */
  emit(event: T): void;
}

export function createEmitter<T = void>(): Emitter<T> {
  const listeners = new Set<(event: T) => void>();
  return {
    on(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    emit(event) {
      for (const listener of [...listeners]) listener(event);
    },
  };
}

/** One value for the whole window. */
export interface Observable<T> {
  get(): T;
  /** The same value again is no news. */
  set(next: T): void;
  subscribe(listener: () => void): () => void;
}

export function observable<T>(value: T): Observable<T> {
  const changed = createEmitter();
  let present = value;
  return {
    get: () => present,
    set(next) {
      if (Object.is(next, present)) return;
      present = next;
      changed.emit();
    },
    subscribe: changed.on,
  };
}

/** The value, and a new drawing of the calling view with each change. */
export const useObservable = <T>({ subscribe, get }: Observable<T>): T =>
  useSyncExternalStore(subscribe, get);
