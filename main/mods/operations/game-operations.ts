import type { Log } from '#shared/log.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { createDegradedLog } from '../diagnose/degraded-state.ts';
import { thisWindows } from '../diagnose/windows.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import type { MinecraftInstall } from './find-game.ts';
import { createGameSearch } from './find-game.ts';
import type { FindHandler } from './game-operation.ts';
import { withGameOpsLock } from './game-ops-lock.ts';
import { createInjectionHelp } from './injection.ts';
import { createInstallFolder } from './install-folder.ts';
import { createLaunchGame } from './launch-game.ts';
import { createMaintenance } from './maintenance.ts';
import { createModAnswers } from './mod-answers.ts';
import { createReportModConnected } from './mod-connected.ts';
import type { DesktopEvent } from './reports.ts';
import { createGameReports } from './reports.ts';

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  service: Pick<ServiceClient, 'post'>;
  mods: Pick<ModTransport, 'checkModHealth' | 'getModStatus'>;
  findHandler: FindHandler;
  log: Log;
  reportDesktopEvent(event: DesktopEvent): void;
  noteSessionDistributor(name: string): void;
  detectMinecraftInstalls(): Promise<MinecraftInstall[]>;
}

/** All operations of the game pages on this machine. */
export function createGameOperations(dependencies: Dependencies) {
  const { service, log, reportDesktopEvent } = dependencies;
  const machine = {
    ...dependencies,
    withGameOpsLock,
    windows: thisWindows,
    reports: createGameReports(service, reportDesktopEvent),
    logDegradedOnChange: createDegradedLog(log),
  };
  return {
    ...createGameSearch(machine),
    ...createInstallFolder(machine),
    ...createMaintenance(machine),
    ...createInjectionHelp(machine),
    ...createModAnswers(machine),
    launchGame: createLaunchGame(machine),
    reportModConnected: createReportModConnected(machine),
    getSmartAppControlState: thisWindows.getSmartAppControlState,
  };
}
export type GameOperations = ReturnType<typeof createGameOperations>;
