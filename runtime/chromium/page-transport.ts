/*
 * Gives the page its end of the bridge. Requests and notices leave as packed text through the
 * binding; answers and pushes come in through `kelvoriDeliver`. A request leaves its promise in
 * `waiting` under a number, and the answer with that number settles it, so answers may come in any
 * order. Pushes go to the subscribers of their channel instead.
 */
import type { BridgeTransport } from '#bridge/bridge.ts';
import { createSubscriptions } from '../page/subscriptions.ts';
import { pack, unpack } from './wire.ts';

declare global {
  interface Window {
    /** The browser's binding: it carries text to the main process, one way. */
    kelvoriBinding?: (message: string) => void;
    /** What the main process calls with answers and pushes. */
    kelvoriDeliver?: (message: string) => void;
  }
}

/**
 * Without an id it is a notice, and nothing comes back.
 */
export type FromPage = { id?: number; channel: string; args: unknown[] };
export type ToPage = { id: number; answer?: unknown; error?: string } | { channel: string; payload: unknown };

/**
 * Each byte becomes an argument of one call, and engines limit how many a call takes. 70,000 bytes
 * go in pieces of 32,768, 32,768 and 4464.
 */
const CHUNK = 0x8000;
function toBase64(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += CHUNK) {
    text += String.fromCharCode(...bytes.subarray(start, start + CHUNK));
  }
  // Encoded in one go: a piece isn't a multiple of three bytes, so pieces encoded singly would
  // bring padding into the middle.
  return btoa(text);
}
const fromBase64 = (text: string): Uint8Array => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));

function createTransport(toMain: (message: string) => void): BridgeTransport {
  const waiting = new Map<number, { resolve: (answer: unknown) => void; reject: (error: Error) => void }>();
  const { subscribe, deliver } = createSubscriptions();
  let lastId = 0;
  const tell = (message: FromPage) => toMain(pack(message, toBase64));

  Object.defineProperty(window, 'kelvoriDeliver', {
    value(text: string) {
      const message = unpack(text, fromBase64) as ToPage;
      if ('channel' in message) {
        deliver(message.channel, message.payload);
        return;
      }
      const caller = waiting.get(message.id);
      waiting.delete(message.id);
      // Only a missing error means success; an empty error text still rejects. An id that nobody
      // waits for is ignored.
      if (message.error === undefined) caller?.resolve(message.answer);
      else caller?.reject(new Error(message.error));
    },
  });

  return {
    request: (channel, args) =>
      new Promise((resolve, reject) => {
        const id = ++lastId;
        // The entry must be there before the message leaves, or its answer would find no caller.
        waiting.set(id, { resolve, reject });
        tell({ id, channel, args });
      }),
    notice: (channel, args) => tell({ channel, args }),
    subscribe,
  };
}

/** Puts an object into the page, if this is such a browser and the page has a claim to it. */
export function publishInChromium(name: string, create: (transport: BridgeTransport) => object): void {
  const toMain = window.kelvoriBinding;
  if (!toMain) return;
  // From here on only the transport holds the binding: what runs later in the page doesn't find it
  // on the window.
  delete window.kelvoriBinding;
  Object.defineProperty(window, name, { value: create(createTransport(toMain)), enumerable: true });
}
