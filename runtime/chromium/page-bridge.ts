import type { BridgeTransport } from '#bridge/bridge.ts';
import { createBridge } from '#bridge/bridge.ts';

/**
 * Runs in the page before its own scripts. The browser's binding carries text one way only, so answers and pushes
 * come back through a function that the main process calls.
 */
declare global {
  interface Window {
    kelvoriBinding?: (message: string) => void;
    kelvoriDeliver?: (message: string) => void;
  }
}

const toMain = window.kelvoriBinding;
if (toMain && window === window.top) {
  delete window.kelvoriBinding;
  const waiting = new Map<number, (answer: unknown) => void>();
  const listeners = new Map<string, Set<{ call: (payload: unknown) => void }>>();
  let lastId = 0;

  const transport: BridgeTransport = {
    request: (channel, args) =>
      new Promise((resolve) => {
        const id = ++lastId;
        waiting.set(id, resolve);
        toMain(JSON.stringify({ id, channel, args }));
      }),
    notice: (channel, args) => toMain(JSON.stringify({ channel, args })),
    subscribe(channel, call) {
      const entry = { call };
      const present = listeners.get(channel) ?? new Set();
      listeners.set(channel, present.add(entry));
      return () => present.delete(entry);
    },
  };

  Object.defineProperty(window, 'kelvoriDeliver', {
    value(message: string) {
      const { id, channel, payload } = JSON.parse(message);
      if (channel) for (const { call } of [...(listeners.get(channel) ?? [])]) call(payload);
      else {
        waiting.get(id)?.(payload);
        waiting.delete(id);
      }
    },
  });
  Object.defineProperty(window, 'api', { value: createBridge(transport), enumerable: true });
}
