import { randomInt } from 'node:crypto';
import { join } from 'node:path';
import type { Runtime } from '#runtime/runtime.ts';
import type { Push } from '#shared/channels/table.ts';
import { realClock } from '#shared/clock.ts';
import { foldNickname } from '#shared/nickname/game-nickname.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import { createAccount } from '../account/account.ts';
import { FeatureFlags } from '../account/feature-flags.ts';
import { watchLive } from '../account/live-watch.ts';
import type { DeepLinks } from '../app/deep-links.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { MainWindow } from '../app/main-window.ts';
import type { ScareWindowControl } from '../app/scare-window.ts';
import type { SessionLog } from '../app/session-log/session-log.ts';
import type { AutoUpdater } from '../app/updates/auto-updater.ts';
import { createUpdateCheck } from '../app/updates/update-check.ts';
import { accountChannels } from '../channels/account.ts';
import { appChannels } from '../channels/app.ts';
import { audioChannels } from '../channels/audio.ts';
import { autoUpdateChannels } from '../channels/auto-update.ts';
import { bannerOverlayChannels } from '../channels/banner-overlay.ts';
import { bugReportChannels } from '../channels/bug-report.ts';
import { announceSettings, connectionChannels } from '../channels/connection.ts';
import { contentChannels } from '../channels/content.ts';
import { gameSetupChannels } from '../channels/game-setup.ts';
import { gameChannels } from '../channels/games.ts';
import { giftChannels } from '../channels/gifts.ts';
import { announceHostedGames } from '../channels/hosted-games.ts';
import { keyboardChannels } from '../channels/keyboard.ts';
import { legalChannels } from '../channels/legal.ts';
import { libraryChannels } from '../channels/library.ts';
import { logChannels } from '../channels/log.ts';
import { mediaChannels } from '../channels/media.ts';
import { minecraftChannels } from '../channels/minecraft.ts';
import { modDiagnosticsChannels } from '../channels/mod-diagnostics.ts';
import { modChannels } from '../channels/mods.ts';
import { missingChannels } from '../channels/not-available.ts';
import type { ChannelHandlers } from '../channels/registry.ts';
import { scareWindowChannels } from '../channels/scare-window.ts';
import { settingsChannels } from '../channels/settings.ts';
import { ticketChannels } from '../channels/tickets.ts';
import { twitchAccountChannels } from '../channels/twitch-account.ts';
import { webhookWatchChannels } from '../channels/webhook-watch.ts';
import { createBlackOps3Inbox, watchGameLeft } from '../engines/bo3/events/inbox.ts';
import { getEngineHandler } from '../engines/handlers.ts';
import { setOutsideService } from '../engines/loader/outside-sources.ts';
import { createHostedGames } from '../internal-game/hosted-games.ts';
import { playAddress } from '../internal-game/remote-address.ts';
import { createConnectorFactory } from '../live/connectors/factory.ts';
import { outsidePlatforms } from '../live/connectors/outside-platforms.ts';
import { createTwitchAccount } from '../live/connectors/twitch/account.ts';
import { missingEngines } from '../live/feeds/missing-engines.ts';
import { getLiveGiftCatalog } from '../live/go-live/gift-catalogue.ts';
import { createGiftRegion } from '../live/go-live/gift-region.ts';
import { withoutOverlayPages } from '../live/go-live/overlay-pages.ts';
import { LiveManager } from '../live/live-manager.ts';
import { createLiveReports } from '../live/reports/live-reports.ts';
import { missingMinecraftDelivery } from '../minecraft/delivery.ts';
import { missingServerManager } from '../minecraft/server-manager.ts';
import { createModDiagnostics } from '../mods/diagnose/mod-diagnostics.ts';
import { createWebhookWatches } from '../mods/diagnose/webhook-watch.ts';
import { setEngineHost } from '../mods/engine-host.ts';
import { getGamePort } from '../mods/game-registry.ts';
import { KeyboardDispatcher } from '../mods/keyboard/dispatcher.ts';
import { keyboardLoader } from '../mods/keyboard/load-keyboard.ts';
import { createGameOperations } from '../mods/operations/game-operations.ts';
import { isGameOpRunning, stopGameOps } from '../mods/operations/game-ops-lock.ts';
import { createCommandRouting } from '../mods/transport/command-routing.ts';
import { createModTransport } from '../mods/transport/command-transport.ts';
import { createModCredentials } from '../mods/transport/credentials.ts';
import { createCatalogue } from '../service/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { createUploads } from '../service/uploads/uploads.ts';
import { createGenerateTts } from '../tts/generate-tts.ts';
import { createDesktopHost } from './desktop-host.ts';
import { joinGoLive } from './go-live-parts.ts';
import type { ShutdownTask } from './shutdown.ts';

interface Dependencies {
  runtime: Runtime;
  service: ServiceClient;
  settings: LocalSettings;
  sessionLog: SessionLog;
  mainWindow: Pick<MainWindow, 'current' | 'focus' | 'onPageGone'>;
  deepLinks: DeepLinks;
  scareWindow: ScareWindowControl;
  updates: AutoUpdater;
  /** Holds the scripts that give pages their bridge. */
  bridgeDir: string;
  push: Push;
  version: string;
  /** Begins the end of the application. */
  quit(): void;
}

interface Parts {
  /** What answers the interface. */
  handlers: ChannelHandlers;
  /** What ends the work of the parts, in the order in which it begins. */
  endings: ShutdownTask[];
}

/** The game waits for a gift's commands: whatever else the gift sends goes out a moment later. */
const afterCommands = <T>(send: () => Promise<T>): Promise<T> =>
  new Promise<void>((resolve) => setImmediate(resolve)).then(send);

/** Joins the parts of the main process by hand. Nothing runs yet: the interface's requests set things going. */
export function joinParts(deps: Dependencies): Parts {
  const { runtime, service, settings, sessionLog, mainWindow, deepLinks, scareWindow, push, version } = deps;
  const { log } = sessionLog;
  const clock = realClock;
  trustLoopback(!runtime.isPackaged);
  setOutsideService(service.API_BASE_URL);

  const catalogue = createCatalogue(service);
  const flags = new FeatureFlags(service);

  const hostedGames = createHostedGames({
    runtime,
    service,
    playUrl: playAddress(service.API_BASE_URL),
    bridgeScript: join(deps.bridgeDir, 'hosted-game.js'),
    push,
    log,
    clock,
  });
  const host = createDesktopHost({ runtime, service, hostedGames, log });
  setEngineHost(host);
  const inbox = createBlackOps3Inbox({ folder: host.appDataDir() });
  const mods = createModTransport({ host, inbox });
  const credentials = createModCredentials({ catalogue, service, mods, log });
  const sendGameCommand = createCommandRouting({ mods, credentials, special: missingMinecraftDelivery, log });

  const reports = createLiveReports({ service, clock, log });
  const generateTts = createGenerateTts({
    service,
    isPackaged: runtime.isPackaged,
    isEnabled: flags.isEnabled,
    reportTtsGeneration: reports.reportTtsGeneration,
    log,
  });

  const games = createGameOperations({
    findHandler: getEngineHandler,
    catalogue,
    service,
    mods,
    log,
    reportDesktopEvent: reports.reportDesktopEvent,
    noteSessionDistributor: sessionLog.noteSessionDistributor,
  });
  const collectModDiagnostics = createModDiagnostics({
    version,
    mods,
    getRecentLogs: sessionLog.getRecentLogs,
    flags,
  });
  const watches = createWebhookWatches({ fetch: host.fetch, clock, push });
  // A fresh page starts its own, and hears the first answer of each.
  mainWindow.onPageGone(watches.stopAllWebhookWatches);
  const keyboard = new KeyboardDispatcher({
    clock,
    log,
    push,
    loadKeyboard: keyboardLoader(host.resourcesDir()),
  });

  const outside = outsidePlatforms();
  const twitch = createTwitchAccount({
    outside,
    userDataDir: runtime.folders.userData,
    cipher: runtime.secrets,
    clock,
    log,
  });

  const manager = new LiveManager({
    clock,
    random: () => randomInt(2 ** 32) / 2 ** 32,
    log,
    push: watchLive(
      watchGameLeft(push, () => manager.activeGameId, inbox.drop),
      () => manager.currentState,
      (state) => account.liveChanged(state),
    ),
    createConnector: createConnectorFactory({ service, clock, log, outside, twitchTokens: twitch.tokens }),
    isEnabled: flags.isEnabled,
    telemetry: reports.telemetry,
    service,
    fetch: (url, init) => afterCommands(() => host.fetch(url, init)),
    sendModCommand: mods.sendModCommand,
    specialDelivery: missingMinecraftDelivery,
    getGamePort,
    mintAndInitMod: credentials.mintAndInitMod,
    keyboard,
    foldNickname: (name, gameId) => foldNickname(name, gameId, settings.getNicknameSettings()),
    sessionEnded: (sessionId) => live.sessionEnded(sessionId),
    reportGift(sessionId, gift) {
      const path = `/api/sessions/${encodeURIComponent(sessionId)}/gift`;
      void afterCommands(() => service.post(path, gift));
    },
    reportGiftEvent: reports.reportGiftEvent,
    generateTts,
    sendTestCommand: (input) => sendGameCommand(input, manager),
    ...missingEngines(log),
    scareWindow: { show: scareWindow.showJumpscare, prepare: scareWindow.prewarmOverlayWindow },
  });
  const loadLiveGifts = () => getLiveGiftCatalog(service, settings.getTikTokRegion() ?? '');
  const region = createGiftRegion({ service, settings, manager, getLiveGiftCatalog: loadLiveGifts, log });
  const uploads = createUploads({
    runtime,
    apiBaseUrl: service.API_BASE_URL,
    mainWindow: mainWindow.current,
    clock,
  });
  const live = joinGoLive({
    service,
    catalogue,
    manager,
    settings,
    keyboard,
    uploads,
    pages: withoutOverlayPages(log),
    generateTts,
    getLiveGiftCatalog: loadLiveGifts,
    initMod: mods.initMod,
    getGamePort,
    setStreamingSession: sessionLog.setStreamingSession,
    fetch: host.fetch,
    clock,
    log,
  });
  const account = createAccount({
    ...deps,
    catalogue,
    flags,
    manager,
    goLive: live.goLive,
    isTransferring: () => uploads.isBusy() || isGameOpRunning(),
    forgetSettings() {
      live.effectSettings.forget();
      // They would go on with the next streamer's sign-in.
      hostedGames.closeAllRemoteGameWindows();
    },
    clock,
  });
  deepLinks.onHandOver(account.handOver);

  return {
    handlers: {
      ...missingChannels,
      ...live.handlers,
      ...announceHostedGames(
        accountChannels({ service, signIn: account.signIn, flags, deepLinks }),
        hostedGames,
      ),
      ...appChannels({
        ...deps,
        apiBaseUrl: service.API_BASE_URL,
        checkForUpdate: createUpdateCheck({
          fetch: runtime.web.fetch,
          apiBaseUrl: service.API_BASE_URL,
          version,
        }),
        log,
      }),
      ...autoUpdateChannels(deps),
      ...audioChannels({ service, uploads, refreshLiveSounds: live.lists.audio.refresh }),
      ...bannerOverlayChannels({ service, uploads }),
      ...bugReportChannels({ service }),
      ...connectionChannels(account),
      ...contentChannels({ service }),
      ...gameChannels({ service, catalogue, manager, credentials, sendGameCommand, games }),
      ...gameSetupChannels({ games }),
      ...giftChannels({ service }),
      ...keyboardChannels({ service, catalogue, keyboard, refreshLiveMappings: live.lists.mappings.refresh }),
      ...legalChannels({ legal: account.legal, log }),
      ...libraryChannels({ service }),
      ...logChannels({ log }),
      ...mediaChannels({ uploads }),
      ...minecraftChannels({ catalogue, servers: missingServerManager, push }),
      ...modDiagnosticsChannels({ collectModDiagnostics }),
      ...modChannels({ games, openExternal: host.openExternal }),
      ...scareWindowChannels(deps),
      ...announceSettings(settingsChannels({ settings, region }), account.heartbeat),
      ...ticketChannels({ service, uploads, clock }),
      ...twitchAccountChannels({
        signIn: twitch.signIn,
        clientId: outside.twitch.clientId,
        openExternal: host.openExternal,
      }),
      ...webhookWatchChannels({ watches }),
    },
    endings: [
      { name: 'scare window', run: scareWindow.markOverlayShutdown },
      { name: 'in-app games', run: hostedGames.closeAllInternalGameWindows },
      { name: 'remote games', run: hostedGames.closeAllRemoteGameWindows },
      { name: 'webhook watches', run: watches.stopAllWebhookWatches },
      { name: 'live session', run: live.goLive.endLive },
      { name: 'live reports', run: reports.flushTelemetry },
      { name: 'gift reports', run: reports.flushGiftEvents },
      { name: 'waiting events', run: () => inbox.drop() },
      { name: 'heartbeat', run: account.heartbeat.stopHeartbeat },
      { name: 'keyboard', run: () => keyboard.stop() },
      { name: 'game operations', run: stopGameOps },
      { name: 'device settings', run: settings.settled },
    ],
  };
}
