import { join } from 'node:path';
import { removeUnfinishedWrites } from '#node/files.ts';
import type { Runtime, WebSession } from '#runtime/runtime.ts';
import type { Log } from '#shared/log.ts';
import { createDeepLinks } from '../app/deep-links.ts';
import { openLocalSettings } from '../app/local-settings.ts';
import { createMainWindow } from '../app/main-window.ts';
import { createPush } from '../app/push.ts';
import { createScareWindow } from '../app/scare-window.ts';
import { initCrashHandlers } from '../app/session-log/crash-handlers.ts';
import { drainCrashedSessions, findCrashedRuns } from '../app/session-log/crashed-runs.ts';
import { createSessionLog } from '../app/session-log/session-log.ts';
import { createAutoUpdater } from '../app/updates/auto-updater.ts';
import { answerChannels } from '../channels/registry.ts';
import { settleInterruptedBundles } from '../engines/hosted/bundle-folder.ts';
import { removeLeftoverDownloads } from '../mods/install/leftover-downloads.ts';
import { settleInterruptedInstalls } from '../mods/install/recover-folder.ts';
import { createServiceClient, protocolScheme, resolveApiBaseUrl } from '../service/service-client.ts';
import { joinParts } from './parts.ts';
import { createShutdown } from './shutdown.ts';
import { runStartSteps } from './start-steps.ts';

export interface ApplicationOptions {
  runtime: Runtime;
  version: string;
  /** The command-line arguments; a link may be among them. */
  args: readonly string[];
  /** Returns the service's address. Called only when this is the single instance. */
  openService(): Promise<string>;
  /** The built interface. */
  launcherDir: string;
  /** The built preload scripts of the other windows. */
  bridgeDir: string;
  /** Serves the interface in place of the built one, for development. */
  launcherUrl?: string;
  /** Shows the log's lines to developers. */
  print: Log;
  /** Called when the main window is open. */
  opened(): void;
}

/**
 * Runs the application until its shutdown is complete. Resolves to false when another instance is running already,
 * which is then notified.
 */
export async function runApplication(options: ApplicationOptions): Promise<boolean> {
  const { runtime, version, launcherDir, bridgeDir, launcherUrl, print } = options;
  const { userData } = runtime.folders;
  const logFolder = join(userData, 'sessions');
  const sessionLog = createSessionLog({ folder: logFolder, version, print });
  const { log } = sessionLog;
  const shutdown = createShutdown({ log });
  const mainWindow = createMainWindow({
    runtime,
    url: (!runtime.isPackaged && launcherUrl) || runtime.contentUrl('launcher', 'index.html'),
    onClosed: quit,
    log,
  });
  const push = createPush(runtime, mainWindow.current);
  const updates = createAutoUpdater({ runtime, args: options.args, quit, push, log });
  const scheme = protocolScheme(resolveApiBaseUrl());
  const deepLinks = createDeepLinks({ scheme, focusWindow: mainWindow.focus, push });
  mainWindow.onPageGone(() => deepLinks.setPageListens(false));

  const isOnlyOne = await runtime.claimSingleInstance((args) => {
    const hasLink = deepLinks.handleArguments(args);
    if (shutdown.hasBegun) {
      // The installer starts the application by itself.
      if (!updates.isInstallingUpdate()) runtime.relaunch(deepLinks.waitingArguments());
    } else if (!hasLink) mainWindow.focus();
  });
  if (!isOnlyOne) return false;

  function quit(): void {
    shutdown.begin();
    deepLinks.setPageListens(false);
    // Other windows could start new work during the shutdown.
    for (const window of runtime.windows()) if (window !== mainWindow.current()) window.leave();
    mainWindow.leave();
  }
  runtime.on('quit-requested', quit);
  runtime.on('link', deepLinks.handleDeepLink);
  runtime.registerLinkScheme(scheme);
  deepLinks.handleArguments(options.args);

  async function start(): Promise<void> {
    const [apiBaseUrl] = await Promise.all([options.openService(), runtime.ready()]);
    const settings = await openLocalSettings({ folder: userData, systemLocale: runtime.locale });
    const service = createServiceClient({ web: runtime.web, apiBaseUrl, version });
    const scareWindow = createScareWindow({
      runtime,
      settings,
      mainWindow: mainWindow.current,
      url: runtime.contentUrl('launcher', 'jumpscare/jumpscare-overlay.html'),
      bridgeScript: join(bridgeDir, 'scare-window.js'),
      log,
    });
    const parts = joinParts({
      runtime,
      service,
      settings,
      sessionLog,
      mainWindow,
      deepLinks,
      scareWindow,
      updates,
      bridgeDir,
      push,
      version,
      quit,
    });
    const crashedRuns = await findCrashedRuns(logFolder);

    shutdown.add(
      ...parts.endings,
      { name: 'presence', run: () => service.post('/api/presence/disconnect', { reason: 'app_quit' }) },
      { name: 'session log', run: () => sessionLog.flushAndUpload(service) },
      { name: 'requests under way', run: () => mainWindow.closed().then(service.settled) },
    );

    await runStartSteps(
      [
        ['unfinished writes', () => Promise.all([userData, logFolder].map(removeUnfinishedWrites))],
        ['logs of crashed runs', () => void drainCrashedSessions(crashedRuns, service)],
        ['session log', sessionLog.initLogCollector],
        ['crash handlers', () => initCrashHandlers(sessionLog)],
        ['interrupted installs', settleInterruptedInstalls],
        ['interrupted bundles', settleInterruptedBundles],
        // A drive that sleeps holds up nothing else.
        ['moved Minecraft servers', () => void parts.findMovedServers()],
        ['leftover downloads', () => void removeLeftoverDownloads(runtime.folders.temp)],
        ['web cache', () => crashedRuns.length > 0 && void clearWebCache(runtime.web, log)],
        ['permissions', () => runtime.web.allowPermissions(mainWindow.mayUse)],
        [
          'channels',
          () => {
            const answers = answerChannels(parts.handlers, mainWindow.current, log);
            runtime.answerWindows(scareWindow.hearBeside(answers));
          },
        ],
        ['interface', () => runtime.serveContent('launcher', launcherDir)],
        ['account', parts.askForAccount],
        ['main window', mainWindow.open],
        ['scare window', scareWindow.createOverlayWindowAtStartup],
        ['updates', () => updates.initAutoUpdater(`${apiBaseUrl}/api/updates`)],
      ],
      { goesOn: () => !shutdown.hasBegun, log },
    );
    if (shutdown.hasBegun) return;
    if (!mainWindow.current()) throw new Error('The main window could not be opened.');
    options.opened();
  }

  await Promise.race([start(), shutdown.ended]);
  await shutdown.ended;
  await updates.installUpdate();
  return true;
}

/** A crashed run may have left a corrupt cache. Nobody waits for this. */
function clearWebCache(web: WebSession, log: Log): Promise<void> {
  return web.clearCache().then(
    () => log('info', 'Cleared HTTP cache after unclean shutdown'),
    () => {},
  );
}
