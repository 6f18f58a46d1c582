/*
 * Wires the overlay engine to the service, so that live states and resting states leave through
 * one poster. The live side returns progress from its steps, which the caller hands to
 * `postProgress`; a failed post is reported back to the engine, whose next flush can send the
 * states again. Snapshots go to the interface through a throttle. After an edit, `refresh` has
 * both the live loader and the offline publisher read the config anew.
 */
import type { Cancel, Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import { sanitizeLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { StreamOverlaysLiveSnapshot } from '#shared/stream-overlays/live-snapshot.ts';
import type { StreamOverlayEngine } from '../live/feeds/overlay-engine.ts';
import { createLiveConfigLoader, LIVE_CONFIG_TIMEOUT_MS } from '../service/live-config-loader.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { DayStateStore } from './day-store.ts';
import { createStreamOverlaysOfflinePublisher } from './offline-publisher.ts';
import { createOverlayEngine } from './overlay-engine.ts';
import { createProgressPoster } from './progress-poster.ts';

const LIVE_CONFIG_PATH = '/api/stream-overlays/live-config';
/** A snapshot holds hundreds of gifts, and a busy stream changes it at every event. */
const SNAPSHOT_GAP_MS = 100;

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post'>;
  dayStore: DayStateStore;
  isLive(): boolean;
  applyConfig(config: StreamOverlayLiveConfig | null): void;
  pushSnapshot(snapshot: StreamOverlaysLiveSnapshot): void;
  clock: Clock;
  log: Log;
}

/** Runs at once, and for all further calls within the gap once at its end. */
function throttled(clock: Clock, gapMs: number, run: () => void): () => void {
  let gap: Cancel | null = null;
  let isWanted = false;
  return function call() {
    // True for a call within the gap, false for one that runs. With a gap of 100 ms, calls at 0,
    // 30 and 60 run at 0 and at 100.
    isWanted = gap !== null;
    if (gap) return;
    // Set before `run`, so a call made from inside `run` waits for the end of the gap, too.
    gap = clock.after(gapMs, () => {
      gap = null;
      // The gap is already cleared, so this call runs at once and opens the next gap.
      if (isWanted) call();
    });
    run();
  };
}

/** Connects the overlay engine to the service and the interface, live and between streams. */
export function createStreamOverlays(deps: Dependencies) {
  const { service, dayStore, isLive, clock, log } = deps;
  // `markUnsent` is kept back for `postProgress`; the other steps become the engine that the live
  // side gets.
  const { markUnsent, snapshot, ...steps } = createOverlayEngine(dayStore, clock);
  const poster = createProgressPoster(service);

  const engine: StreamOverlayEngine = {
    ...steps,
    async postProgress(items) {
      const answer = await poster.post(items);
      // A failure may concern only a part of these items, but all are marked; sending a delivered
      // state again does no more than repeat it.
      if (!answer.ok) markUnsent(items.map(({ overlayId }) => overlayId));
    },
    pushSnapshot: throttled(clock, SNAPSHOT_GAP_MS, () => deps.pushSnapshot(snapshot())),
  };

  const loader = createLiveConfigLoader({
    get: service.get,
    path: LIVE_CONFIG_PATH,
    clean: sanitizeLiveConfig,
    isLive,
    apply: deps.applyConfig,
    log,
    logTexts: {
      failed: 'Overlays: live config unavailable (retried while live)',
      recovered: 'Overlays: live config loaded after a failure',
    },
    clock,
  });

  // Posts through the same poster as the live engine, so a resting state can't overtake a live one
  // that is still being sent.
  const offline = createStreamOverlaysOfflinePublisher({
    ...deps,
    getConfig: () => service.get(LIVE_CONFIG_PATH, { timeoutMs: LIVE_CONFIG_TIMEOUT_MS }),
    post: poster.post,
  });

  return {
    engine,
    loader,
    offline,
    snapshot,
    /** After an overlay was written. */
    refresh(): void {
      // Not awaited: the caller continues while both reads are under way.
      void loader.refresh();
      offline.refresh();
    },
    /** Resolves when no post is pending. */
    settled: (): Promise<void> => offline.settled().then(poster.settled),
  };
}

export type StreamOverlays = ReturnType<typeof createStreamOverlays>;
