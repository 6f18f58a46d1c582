import type { Runtime } from '#runtime/runtime.ts';
import type { Push } from '#shared/channels/table.ts';
import { realClock } from '#shared/clock.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import { FeatureFlags } from '../account/feature-flags.ts';
import type { DeepLinks } from '../app/deep-links.ts';
import { dialogTranslator, translateChoice } from '../app/dialog-texts.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { MainWindow } from '../app/main-window.ts';
import type { ScareWindowControl } from '../app/scare-window.ts';
import type { SessionLog } from '../app/session-log/session-log.ts';
import type { AutoUpdater } from '../app/updates/auto-updater.ts';
import { setOutsideService } from '../engines/loader/outside-sources.ts';
import { createLiveReports } from '../live/reports/live-reports.ts';
import { createCatalogue } from '../service/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { ChooseFiles } from '../service/uploads/pick-file.ts';
import { createUploads } from '../service/uploads/uploads.ts';

/** Created by `runApplication`. */
export interface Dependencies {
  runtime: Runtime;
  service: ServiceClient;
  settings: LocalSettings;
  sessionLog: SessionLog;
  mainWindow: Pick<MainWindow, 'current' | 'focus' | 'onPageGone'>;
  deepLinks: DeepLinks;
  scareWindow: ScareWindowControl;
  updates: AutoUpdater;
  /** Holds the preload scripts. */
  bridgeDir: string;
  push: Push;
  version: string;
  /** Starts the shutdown. */
  quit(): void;
}

/** What all other parts build on. */
export function joinFoundation(deps: Dependencies) {
  const { runtime, service, sessionLog, mainWindow } = deps;
  const { log } = sessionLog;
  const translate = dialogTranslator(deps.settings);
  const chooseFiles: ChooseFiles = async (choice) =>
    runtime.chooseFiles(await translateChoice(choice, translate), mainWindow.current() ?? undefined);
  const clock = realClock;
  trustLoopback(!runtime.isPackaged);
  setOutsideService(service.API_BASE_URL);

  return {
    ...deps,
    log,
    clock,
    chooseFiles,
    catalogue: createCatalogue(service),
    flags: new FeatureFlags(service),
    reports: createLiveReports({ service, clock, log }),
    uploads: createUploads({
      runtime,
      chooseFiles,
      apiBaseUrl: service.API_BASE_URL,
      clock,
    }),
  };
}

export type Foundation = ReturnType<typeof joinFoundation>;
