import { join } from 'node:path';
import { gameSetupChannels } from '../channels/game-setup.ts';
import { gameChannels } from '../channels/games.ts';
import { keyboardChannels } from '../channels/keyboard.ts';
import { libraryChannels } from '../channels/library.ts';
import { modDiagnosticsChannels } from '../channels/mod-diagnostics.ts';
import { modChannels } from '../channels/mods.ts';
import { webhookWatchChannels } from '../channels/webhook-watch.ts';
import { createBlackOps3Inbox } from '../engines/bo3/events/inbox.ts';
import { getEngineHandler } from '../engines/handlers.ts';
import { createHostedGames } from '../hosted-games/hosted-games.ts';
import { playAddress } from '../hosted-games/remote-address.ts';
import { createModDiagnostics } from '../mods/diagnose/mod-diagnostics.ts';
import { createWebhookWatches } from '../mods/diagnose/webhook-watch.ts';
import { setEngineHost } from '../mods/engine-host.ts';
import { KeyboardDispatcher } from '../mods/keyboard/dispatcher.ts';
import { keyboardLoader } from '../mods/keyboard/load-keyboard.ts';
import { createGameOperations } from '../mods/operations/game-operations.ts';
import { createCommandRouting } from '../mods/transport/command-routing.ts';
import { createModTransport } from '../mods/transport/command-transport.ts';
import { createModCredentials } from '../mods/transport/credentials.ts';
import { createDesktopHost } from './desktop-host.ts';
import type { Foundation } from './foundation.ts';
import type { LiveParts } from './live-parts.ts';
import type { MinecraftParts } from './minecraft-parts.ts';

/** Finding games, installing their mods, and reaching them with commands and keys. */
export function joinGames(base: Foundation, minecraft: MinecraftParts) {
  const { runtime, service, catalogue, flags, reports, sessionLog, mainWindow, push, version, clock, log } =
    base;
  const hostedGames = createHostedGames({
    runtime,
    service,
    playUrl: playAddress(service.API_BASE_URL),
    bridgeScript: join(base.bridgeDir, 'hosted-game.js'),
    push,
    log,
    clock,
  });
  const host = createDesktopHost({ ...base, hostedGames });
  setEngineHost({ ...host, getServerConfig: minecraft.servers.getServerConfig });
  const inbox = createBlackOps3Inbox({ folder: host.appDataDir() });
  const mods = createModTransport({ host, inbox });
  const credentials = createModCredentials({ catalogue, service, mods, log });
  const sendGameCommand = createCommandRouting({ mods, credentials, special: minecraft.delivery, log });

  const operations = createGameOperations({
    findHandler: getEngineHandler,
    catalogue,
    service,
    mods,
    log,
    reportDesktopEvent: reports.reportDesktopEvent,
    noteSessionDistributor: sessionLog.noteSessionDistributor,
    detectMinecraftInstalls: minecraft.detectMinecraftInstalls,
  });
  const collectModDiagnostics = createModDiagnostics({
    version,
    mods,
    getRecentLogs: sessionLog.getRecentLogs,
    flags,
  });
  const watches = createWebhookWatches({ fetch: host.fetch, clock, push });
  // A reloaded page starts its own watches, and gets the first result of each.
  mainWindow.onPageGone(watches.stopAllWebhookWatches);
  const keyboard = new KeyboardDispatcher({
    clock,
    log,
    push,
    loadKeyboard: keyboardLoader(host.resourcesDir(), clock),
    isWindows: process.platform === 'win32',
  });

  return {
    hostedGames,
    host,
    inbox,
    mods,
    credentials,
    sendGameCommand,
    operations,
    collectModDiagnostics,
    watches,
    keyboard,
    minecraft,
  };
}

export type GameParts = ReturnType<typeof joinGames>;

export function gameHandlers(base: Foundation, games: GameParts, { manager, lists }: LiveParts) {
  const { service, catalogue } = base;
  const { host, credentials, sendGameCommand, operations, collectModDiagnostics, watches, keyboard } = games;
  return {
    ...gameChannels({ service, catalogue, manager, credentials, sendGameCommand, games: operations }),
    ...gameSetupChannels({ games: operations }),
    ...keyboardChannels({ service, catalogue, keyboard, refreshLiveMappings: lists.mappings.refresh }),
    ...libraryChannels({ service }),
    ...modDiagnosticsChannels({ collectModDiagnostics }),
    ...modChannels({ games: operations, openExternal: host.openExternal }),
    ...webhookWatchChannels({ watches }),
  };
}
