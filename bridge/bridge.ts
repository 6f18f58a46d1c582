import type { Api } from '#shared/channels/table.ts';
import type { Plain } from '#shared/plain.ts';
import channels from './channel-list.ts';

/** How a window of the present runtime talks to the main process. */
export interface BridgeTransport {
  request(channel: string, args: Plain[]): Promise<unknown>;
  notice(channel: string, args: Plain[]): void;
  /** The returned function removes this one listener. */
  subscribe(channel: string, listener: (payload: unknown) => void): () => void;
}

export function createBridge(transport: BridgeTransport): Api {
  const methods = channels.map(([kind, name, method]) => [
    method,
    kind === 'push'
      ? (listener: (payload: unknown) => void) => transport.subscribe(name, listener)
      : (...args: Plain[]) => transport[kind](name, args),
  ]);
  return Object.freeze(Object.fromEntries(methods)) as Api;
}
