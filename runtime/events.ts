/** The typed listeners of one owner. `on` returns the function that ends the listening. */
export function createEvents<E extends Record<string, unknown>>() {
  const listeners = new Map<keyof E, Set<{ call: (payload: never) => void }>>();
  return {
    on<K extends keyof E>(event: K, call: (payload: E[K]) => void): () => void {
      const entry = { call };
      const present = listeners.get(event) ?? new Set();
      listeners.set(event, present.add(entry));
      return () => void present.delete(entry);
    },
    /** Returns whether anybody listens. */
    emit<K extends keyof E>(event: K, payload: E[K]): boolean {
      const present = [...(listeners.get(event) ?? [])];
      for (const { call } of present) call(payload as never);
      return present.length > 0;
    },
  };
}
