import { useSyncExternalStore } from 'react';

export interface Emitter<T> {
  /** Returns the unsubscribe function. */
  on(listener: (event: T) => void): () => void;
  /** Calls the listeners synchronously, in subscription order. */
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
  /** Setting the same value doesn't notify. */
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

/** The current value; the component renders again when it changes. */
export const useObservable = <T>({ subscribe, get }: Pick<Observable<T>, 'get' | 'subscribe'>): T =>
  useSyncExternalStore(subscribe, get);
