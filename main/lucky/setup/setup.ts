/*
 * Connects the loader, the records and Play now to one live manager. The loader fetches the live
 * configuration, cleans it with the schema and applies it to the session; records request a reload
 * after their writes, and the session can request one through `luckyRefresh`. Play now shares the
 * same loader and records, so it can wait for both.
 */
import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { luckyLiveConfigSchema } from '#shared/lucky/records-schema.ts';
import type { LiveManager } from '../../live/live-manager.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import { createLiveConfigLoader } from '../../service/live-config-loader.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { createPlayNow } from './play-now.ts';
import { createLuckyRecords } from './records.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post' | 'put' | 'patch' | 'del' | 'session'>;
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  manager: LiveManager;
  isFlagOn(): boolean;
  clock: Clock;
  log: Log;
}

/** Keeps the streamer's set-up of the wheel and the cards current in the live session. */
export function createLuckySetup(deps: Dependencies) {
  const { service, manager, isFlagOn, clock, log } = deps;
  const loader = createLiveConfigLoader({
    get: (path, options) => service.get(path, options),
    path: '/api/lucky-widgets/live-config',
    clean: (answer) => luckyLiveConfigSchema.parse(answer),
    isEnabled: isFlagOn,
    // Any state but `disconnected` counts as live, the same test that `playNow` uses.
    isLive: () => manager.currentState !== 'disconnected',
    apply: (lucky) => manager.updateConfig({ lucky }),
    setUnavailable: manager.lucky.setLuckyConfigUnavailable,
    log,
    logTexts: {
      failed: 'Vizar: live config unavailable, Vizar stays off until it loads (retried while live)',
      recovered: 'Vizar: live config loaded after a failure',
    },
    clock,
  });
  manager.lucky.luckyRefresh = () => void loader.refresh();
  const records = createLuckyRecords({ service, loader, session: manager.lucky });

  let wasOn = isFlagOn();
  return {
    loader,
    records,
    playNow: createPlayNow({ ...deps, records, loader }),
    flagsChanged(): void {
      // Flags may change without touching this one; then running plays and the configuration are
      // left alone.
      if (isFlagOn() === wasOn) return;
      wasOn = !wasOn;
      // Work in progress is cleared at once when the flag goes off. The refresh below runs in both
      // directions.
      if (!wasOn) manager.lucky.orchestrator.reset('flag_off');
      void loader.refresh();
    },
  };
}

export type LuckySetup = ReturnType<typeof createLuckySetup>;
