/*
 * Turns a game's engine name and hosting into one flag for each case the page knows; at most one
 * is true, and an engine not listed leaves them all false.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';

/** The engine flags that the page branches on. */
export function gamePageEngine({ engine, engineConfig }: Pick<CatalogGame, 'engine' | 'engineConfig'>) {
  // A game without an engineConfig counts as not remote, so a 'minecraft' one sets isMinecraft.
  // The two Minecraft flags exclude each other.
  const isRemote = engineConfig?.hosting === 'remote';
  return {
    isMinecraft: engine === 'minecraft' && !isRemote,
    isRemoteMinecraft: engine === 'minecraft' && isRemote,
    isRoblox: engine === 'roblox',
    isHttpWebhook: engine === 'http_webhook',
    isKvrInternal: engine === 'kvr-internal',
    isKvrRemote: engine === 'kvr-remote',
    isKeyboard: engine === 'keyboard',
  };
}
