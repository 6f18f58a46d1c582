/** What a page listens to. The way from the main process has one listener of its own, however many the page adds. */
export function createSubscriptions() {
  const listeners = new Map<string, Set<{ call: (payload: unknown) => void }>>();
  return {
    subscribe(channel: string, call: (payload: unknown) => void): () => void {
      const entry = { call };
      const present = listeners.get(channel) ?? new Set();
      listeners.set(channel, present.add(entry));
      return () => void present.delete(entry);
    },
    deliver(channel: string, payload: unknown): void {
      for (const { call } of [...(listeners.get(channel) ?? [])]) call(payload);
    },
  };
}
