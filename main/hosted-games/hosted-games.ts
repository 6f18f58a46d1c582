import type { Runtime } from '#runtime/runtime.ts';
import {
  parseKvrInternalEngineConfig,
  parseKvrRemoteEngineConfig,
} from '#shared/engine-config/hosted-games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { HostedWindowsDependencies } from './hosted-windows.ts';
import { createHostedWindows } from './hosted-windows.ts';
import { composeRemoteGameUrl, withEntryCacheBust } from './remote-address.ts';
import { createWebhookServers } from './webhook-server.ts';

const INTERNAL_GAME_PARTITION = 'persist:kvr-internal';
export const REMOTE_GAME_PARTITION = 'persist:kvr-remote';
const DEFAULT_WINDOW = { width: 1280, height: 720 };
export const DEFAULT_ENTRY = 'index.html';
const INTERNAL_GAME_PORT = 7311;
const REMOTE_GAME_PORT = 7312;

/** An in-app game may load only its own files. */
const HOSTED_CSP = [
  "default-src 'self' kvr-game:",
  // Game engines come as WebAssembly.
  "script-src 'self' 'wasm-unsafe-eval' kvr-game:",
  "style-src 'self' 'unsafe-inline' kvr-game:",
  "img-src 'self' kvr-game: data: blob:",
  "font-src 'self' kvr-game: data:",
  "connect-src 'self' kvr-game:",
  "media-src 'self' kvr-game: data: blob:",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'none'",
  "frame-ancestors 'none'",
].join('; ');

interface Dependencies extends Omit<HostedWindowsDependencies, 'runtime' | 'startInternalWebhookServer'> {
  runtime: Pick<Runtime, 'openWindow' | 'serveContent' | 'contentUrl' | 'partition'>;
  /** Where the service serves remote games. */
  playUrl: string;
}

/** Web games in windows of their own: in-app games from a local folder, and remote games from the service. */
export function createHostedGames(deps: Dependencies) {
  const { runtime, playUrl, clock } = deps;
  const { startInternalWebhookServer, portState } = createWebhookServers(deps);
  const common = { ...deps, startInternalWebhookServer };
  const inApp = createHostedWindows({ name: 'internal-game', tellsFullScreen: false }, common);
  const remote = createHostedWindows({ name: 'remote-game', tellsFullScreen: true }, common);
  runtime
    .partition(REMOTE_GAME_PARTITION)
    .allowPermissions((permission) => ['pointerLock', 'fullscreen'].includes(permission));

  return {
    playUrl,

    /** `folder` holds the game's files. */
    async openInternalGameWindow(game: CatalogGame, folder: string): Promise<void> {
      const config = parseKvrInternalEngineConfig(game.engineConfig);
      runtime.serveContent(game.id, folder, { 'content-security-policy': HOSTED_CSP });
      await inApp.open(game, {
        ...DEFAULT_WINDOW,
        ...config?.window,
        url: runtime.contentUrl(game.id, config?.entry ?? DEFAULT_ENTRY),
        staysIn: runtime.contentUrl(game.id, ''),
        partition: INTERNAL_GAME_PARTITION,
        webhookPort: config?.webhookPort ?? INTERNAL_GAME_PORT,
      });
    },
    closeInternalGameWindow: inApp.close,
    closeAllInternalGameWindows: inApp.closeAll,

    async openRemoteGameWindow(game: CatalogGame): Promise<void> {
      const config = parseKvrRemoteEngineConfig(game.engineConfig);
      const { fullscreen = false, ...size } = { ...DEFAULT_WINDOW, ...config?.window };
      const url = composeRemoteGameUrl(playUrl, config?.gameKey ?? '', config?.entry ?? DEFAULT_ENTRY);
      await remote.open(game, {
        ...size,
        fullScreen: fullscreen,
        url: withEntryCacheBust(url, clock.now()),
        staysIn: `${new URL(url).origin}/`,
        partition: REMOTE_GAME_PARTITION,
        webhookPort: config?.webhookPort ?? REMOTE_GAME_PORT,
      });
    },
    isRemoteGameWindowOpen: remote.isOpen,
    closeAllRemoteGameWindows: remote.closeAll,

    /** Whether events sent to this port reach a hosted game. Null: no open game uses the port. */
    portState,

    /** For a page that has just loaded and missed the earlier pushes. */
    pushStates(): void {
      inApp.pushStates();
      remote.pushStates();
    },
  };
}

export type HostedGames = ReturnType<typeof createHostedGames>;
