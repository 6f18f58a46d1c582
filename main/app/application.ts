import { join } from 'node:path';
import type { AppWindow, Runtime } from '#runtime/runtime.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { foldNickname } from '#shared/nickname/game-nickname.ts';
import { errorText } from '#shared/result.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import { FeatureFlags } from '../account/feature-flags.ts';
import { createSignIn } from '../account/sign-in.ts';
import { accountChannels } from '../channels/account.ts';
import { appChannels } from '../channels/app.ts';
import { contentChannels } from '../channels/content.ts';
import { gameSetupChannels } from '../channels/game-setup.ts';
import { gameChannels } from '../channels/games.ts';
import { giftChannels } from '../channels/gifts.ts';
import { keyboardChannels } from '../channels/keyboard.ts';
import { libraryChannels } from '../channels/library.ts';
import { liveChannels } from '../channels/live.ts';
import { modDiagnosticsChannels } from '../channels/mod-diagnostics.ts';
import { modChannels } from '../channels/mods.ts';
import { answerChannels } from '../channels/registry.ts';
import { settingsChannels } from '../channels/settings.ts';
import { webhookWatchChannels } from '../channels/webhook-watch.ts';
import { stopGameOps } from '../engines/game-ops-lock.ts';
import { createConnectorFactory } from '../live/connectors/factory.ts';
import { getLiveGiftCatalog } from '../live/gift-catalogue.ts';
import { createGoLive } from '../live/go-live.ts';
import { LiveManager } from '../live/live-manager.ts';
import { createModDiagnostics } from '../mods/diagnose/mod-diagnostics.ts';
import { createWebhookWatches } from '../mods/diagnose/webhook-watch.ts';
import { setEngineHost } from '../mods/engine-host.ts';
import { getGamePort } from '../mods/game-registry.ts';
import { settleInterruptedInstalls } from '../mods/install/recover-folder.ts';
import { KeyboardDispatcher } from '../mods/keyboard/dispatcher.ts';
import { keyboardLoader } from '../mods/keyboard/load-keyboard.ts';
import { createGameOperations } from '../mods/operations/game-operations.ts';
import { createCommandRouting } from '../mods/transport/command-routing.ts';
import { createModTransport } from '../mods/transport/command-transport.ts';
import { createModCredentials } from '../mods/transport/credentials.ts';
import { createCatalogue } from './catalogue.ts';
import { createDesktopHost } from './desktop-host.ts';
import { createGiftRegion } from './gift-region.ts';
import { openLocalSettings } from './local-settings.ts';
import { createPush } from './push.ts';
import { createServiceClient } from './service-client.ts';
import { createSessionLog } from './session-log/session-log.ts';

export interface ApplicationOptions {
  runtime: Runtime;
  apiBaseUrl: string;
  version: string;
  /** The built interface. */
  launcherDir: string;
  userDataDir: string;
  resourcesDir: string;
  /** Shows the log's lines to developers. */
  print: Log;
}

/** Joins all parts of the main process by hand, and opens the main window. */
export async function startApplication(options: ApplicationOptions) {
  const { runtime, apiBaseUrl, version, userDataDir, print } = options;
  const clock = realClock;
  trustLoopback(!runtime.isPackaged);
  const sessionLog = createSessionLog({ folder: join(userDataDir, 'sessions'), version, print });
  const { log } = sessionLog;
  const { locale } = Intl.DateTimeFormat().resolvedOptions();
  const settings = await openLocalSettings({ folder: userDataDir, systemLocale: locale });
  let mainWindow: AppWindow | null = null;
  const openMainWindow = () => (mainWindow?.isOpen() ? mainWindow : null);
  const push = createPush(runtime, openMainWindow);

  const service = createServiceClient({ web: runtime.web, apiBaseUrl, version });
  const catalogue = createCatalogue(service);
  const flags = new FeatureFlags(service);
  flags.onFeatureFlagsChanged(() => push('FEATURE_FLAGS_CHANGED', flags.getRendererFlagSnapshot()));

  const host = createDesktopHost({ ...options, service, log });
  setEngineHost(host);
  // Whatever is wrong with the ledgers, the streamer gets a window.
  await settleInterruptedInstalls().catch((error) =>
    log('error', 'Mod: interrupted installs could not be settled', { error: errorText(error) }),
  );
  const mods = createModTransport({ host });
  const credentials = createModCredentials({ catalogue, service, mods, log });
  const sendGameCommand = createCommandRouting({ mods, credentials, log });

  const games = createGameOperations({
    catalogue,
    service,
    mods,
    log,
    reportDesktopEvent: (event) => void service.post('/api/desktop/events', [event]),
    noteSessionDistributor: sessionLog.noteSessionDistributor,
  });
  const collectModDiagnostics = createModDiagnostics({
    version,
    mods,
    getRecentLogs: sessionLog.getRecentLogs,
    flags,
  });
  const watches = createWebhookWatches({ fetch: host.fetch, clock, push });
  const keyboard = new KeyboardDispatcher({
    clock,
    log,
    push,
    loadKeyboard: keyboardLoader(options.resourcesDir),
  });

  const manager = new LiveManager({
    clock,
    random: Math.random,
    log,
    push,
    createConnector: createConnectorFactory({ service, clock, log }),
    isEnabled: flags.isEnabled,
    telemetry: {},
    sendModCommand: mods.sendModCommand,
    getGamePort,
    mintAndInitMod: credentials.mintAndInitMod,
    keyboard,
    foldNickname: (name, gameId) => foldNickname(name, gameId, settings.getNicknameSettings()),
    reportGift(sessionId, gift) {
      void service.post(`/api/sessions/${encodeURIComponent(sessionId)}/gift`, gift);
    },
  });
  const loadLiveGifts = () => getLiveGiftCatalog(service, settings.getTikTokRegion() ?? '');
  const region = createGiftRegion({
    service,
    settings,
    manager,
    getLiveGiftCatalog: loadLiveGifts,
    log,
  });
  const goLive = createGoLive({
    manager,
    service,
    catalogue,
    getLiveGiftCatalog: loadLiveGifts,
    initMod: mods.initMod,
    getGamePort,
    setStreamingSession: sessionLog.setStreamingSession,
    clock,
    log,
  });
  const signIn = createSignIn({
    service,
    catalogue,
    flags,
    companions: {
      setLogUser: (userId) => sessionLog.setUserContext(userId, userId ? undefined : null),
      pushSessionExpired: () => push('AUTH_SESSION_EXPIRED', undefined),
    },
    log,
  });

  /** The running game's rules as the service has them now. */
  async function refreshLiveMappings(): Promise<void> {
    const gameId = manager.activeGameId;
    if (!gameId) return;
    const route = `/api/user-trigger-mappings?gameId=${encodeURIComponent(gameId)}`;
    const answer = await service.get<{ mappings: TriggerMapping[] }>(route);
    if (answer.ok && manager.activeGameId === gameId) manager.updateConfig(answer.data);
  }

  const handlers = {
    ...accountChannels({ signIn, flags }),
    ...appChannels({ runtime, version }),
    ...contentChannels({ service }),
    ...gameChannels({ service, catalogue, manager, credentials, sendGameCommand, games }),
    ...gameSetupChannels({ games }),
    ...giftChannels({ service }),
    ...keyboardChannels({ service, catalogue, keyboard, refreshLiveMappings }),
    ...libraryChannels({ service }),
    ...liveChannels({ manager, goLive }),
    ...modDiagnosticsChannels({ collectModDiagnostics }),
    ...modChannels({ games, openExternal: host.openExternal }),
    ...settingsChannels({ settings, region }),
    ...webhookWatchChannels({ watches }),
  };
  runtime.answerWindows(answerChannels(handlers, openMainWindow, log));

  runtime.serveContent('launcher', options.launcherDir);
  mainWindow = await runtime.openWindow({
    url: runtime.contentUrl('launcher', 'index.html'),
    title: 'Kelvori',
    width: 1100,
    height: 720,
    bridge: 'launcher',
  });

  return {
    /** Ends what is running, so that nothing is left open on the service. */
    async stop(): Promise<void> {
      watches.stopAllWebhookWatches();
      await Promise.all([goLive.endLive(), keyboard.stop(), stopGameOps()]);
    },
  };
}
