import type { BridgeTransport } from '#bridge/bridge.ts';
import { chromiumTransport } from '../chromium/page-transport.ts';

/**
 * Gives a page its one object that reaches the main process. The built script runs before the page's own, and is the
 * same for both runtimes.
 */
export function publish(name: string, create: (transport: BridgeTransport) => object): void {
  const transport = chromiumTransport();
  if (transport) Object.defineProperty(window, name, { value: create(transport), enumerable: true });
}
