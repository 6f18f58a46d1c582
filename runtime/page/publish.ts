import type { BridgeTransport } from '#bridge/bridge.ts';
import { publishInChromium } from '../chromium/page-transport.ts';
import { publishInElectron } from '../electron/page-transport.ts';

/**
 * Gives a page its one object that reaches the main process. The built script runs before the page's own, and is the
 * same for both runtimes.
 */
export function publish(name: string, create: (transport: BridgeTransport) => object): void {
  publishInElectron(name, create);
  publishInChromium(name, create);
}
