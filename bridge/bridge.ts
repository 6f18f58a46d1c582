import type { Api } from '#shared/channels/table.ts';
import { IpcChannels } from '#shared/channels/table.ts';
import type { Plain } from '#shared/plain.ts';

/** How a window of the present runtime talks to the main process. */
export interface BridgeTransport {
  request(channel: string, args: Plain[]): Promise<unknown>;
  notice(channel: string, args: Plain[]): void;
  /** The answer removes this one listener. */
  subscribe(channel: string, listener: (payload: unknown) => void): () => void;
}

export function createBridge(transport: BridgeTransport): Api {
  const reachable = Object.values(IpcChannels).filter(({ method }) => method !== null);
  const methods = reachable.map((row) => {
    if (row.kind === 'push') {
      return [row.method, (listener: (payload: unknown) => void) => transport.subscribe(row.name, listener)];
    }
    return [row.method, (...args: Plain[]) => transport[row.kind](row.name, args)];
  });
  return Object.freeze(Object.fromEntries(methods)) as Api;
}
