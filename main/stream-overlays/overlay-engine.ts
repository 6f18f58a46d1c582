/*
 * Turns live events into overlay states to post, celebrations to fire and a flag for a changed
 * snapshot. Events, samples and setting changes go through `run`, which asks the type engines for
 * updates, stores them in `ShownStates` and flushes what is due. The engines are built with one
 * context object per stream, and later changes are written into that same object. Without a
 * stream, the steps return empty output, but a config set then is kept for the next `startStream`.
 * `offlineProgress` uses the same type engines without any stream.
 */
import type { Clock } from '#shared/clock.ts';
import type { StreamOverlayLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { StreamOverlaysLiveSnapshot } from '#shared/stream-overlays/live-snapshot.ts';
import { EMPTY_STREAM_OVERLAYS_LIVE } from '#shared/stream-overlays/live-snapshot.ts';
import type { StreamOverlayProgressItem } from '#shared/stream-overlays/records.ts';
import type { OverlayEngineOutput, StreamOverlayEngine } from '../live/feeds/overlay-engine.ts';
import type { DayStateStore } from './day-store.ts';
import { createTypeEngines } from './engines/all.ts';
import type { OverlayContext, OverlayTypeEngine, OverlayUpdate } from './engines/type-engine.ts';
import { ShownStates } from './shown-states.ts';

/** Once a minute everything is sent again, for pages that missed a push. */
const STREAM_OVERLAY_RESYNC_SAMPLES = 15;

/**
 * One object shared by all calls that have nothing to report, so its arrays must not be modified.
 */
const NOTHING: OverlayEngineOutput = { progress: [], fires: [], snapshotChanged: false };

interface Stream {
  context: OverlayContext;
  engines: OverlayTypeEngine[];
  shown: ShownStates;
  samples: number;
  /**
   * Version, game, like flag and room total as joined text from the last `run`; a difference sets
   * `snapshotChanged`.
   */
  snapshotKey: string;
}

/**
 * Undefined is allowed because most steps call optional hooks with `?.`; an engine without the
 * hook adds no updates.
 */
type Step = (engine: OverlayTypeEngine) => OverlayUpdate[] | undefined;

export interface OverlayEngine extends Omit<StreamOverlayEngine, 'postProgress' | 'pushSnapshot'> {
  /** These states weren't delivered: they are sent again, without their celebration. */
  markUnsent(overlayIds: readonly string[]): void;
  snapshot(): StreamOverlaysLiveSnapshot;
}

const enabledOf = (config: StreamOverlayLiveConfig | null) =>
  config?.overlays.filter(({ enabled }) => enabled) ?? [];

export function createOverlayEngine(dayStore: DayStateStore, clock: Pick<Clock, 'now'>): OverlayEngine {
  // Kept outside the stream, so a config that arrives before going live is there when
  // `startStream` builds the context.
  let overlays = enabledOf(null);
  let stream: Stream | null = null;
  // Not reset between streams, so two streams started in the same millisecond still get different
  // ids.
  let streamCount = 0;

  // In `event` mode the flush is throttled; in `full` mode every state that differs from the last
  // sent one goes out.
  function run(step: Step, mode: 'full' | 'event' = 'full'): OverlayEngineOutput {
    if (!stream) return NOTHING;
    const { context, engines, shown, snapshotKey } = stream;
    const updates = engines.flatMap((engine) => step(engine) ?? []);
    // All updates are stored before the flush, so two updates of one overlay give at most one
    // progress item, while each `fire` is passed on.
    for (const update of updates) shown.take(update);
    // `roomLikes` can raise the total without a run, so that change is reported by the next run,
    // whatever caused it.
    stream.snapshotKey = [shown.version, context.gameId, context.countsLikes, context.roomTotal].join();
    return {
      progress: shown.flush(clock.now(), mode === 'event'),
      fires: updates.flatMap(({ fire }) => fire ?? []),
      snapshotChanged: stream.snapshotKey !== snapshotKey,
    };
  }

  function reconcile(change: Partial<OverlayContext> = {}): OverlayEngineOutput {
    // The change has to be in the context before the engines reconcile, as `reconcile` gets no
    // arguments.
    if (stream) Object.assign(stream.context, change);
    return run((engine) => engine.reconcile());
  }

  function sample(): OverlayEngineOutput {
    // Samples 15, 30, 45 and so on resend everything except alerts, which must not appear twice.
    // The marking comes before `run`, so the flush of this same call already sends the states.
    if (stream && ++stream.samples % STREAM_OVERLAY_RESYNC_SAMPLES === 0) {
      stream.shown.markUnsent(({ type }) => type !== 'follower_alert');
    }
    return run((engine) => engine.sample?.());
  }

  return {
    setConfig(config) {
      overlays = enabledOf(config);
      // Dropped first, so that the flush in `reconcile` no longer sends overlays that were removed
      // or switched off.
      stream?.shown.keepOnly(overlays);
      return reconcile({ overlays });
    },
    startStream(gameId, countsLikes) {
      // The start time in base 36 plus the counter: a first stream at time 36 gets `10-1`.
      const streamId = `${clock.now().toString(36)}-${++streamCount}`;
      const context = { streamId, gameId, countsLikes, roomTotal: null, overlays, dayStore };
      stream = {
        context,
        engines: createTypeEngines(context),
        shown: new ShownStates(),
        samples: 0,
        snapshotKey: '',
      };
      return reconcile();
    },
    // The room's total is kept, so that a like goal passed during a short disconnect still counts.
    resync: (countsLikes) => reconcile({ countsLikes }),
    setGame: (gameId) => (gameId === stream?.context.gameId ? NOTHING : reconcile({ gameId })),
    onGift: (gift) => run((engine) => engine.onGift?.(gift), 'event'),
    onFollow: (viewer) => run((engine) => engine.onFollow?.(viewer), 'event'),
    onShare: (viewer) => run((engine) => engine.onShare?.(viewer), 'event'),
    onLikeBatch: (viewer, count) => run((engine) => engine.onLikeBatch?.(viewer, count), 'event'),
    roomLikes(total) {
      if (!stream?.context.countsLikes || !Number.isFinite(total) || total <= 0) return NOTHING;
      const before = stream.context.roomTotal;
      // The total never falls: 120 followed by 90 stays 120, and 120.7 is stored as 120.
      stream.context.roomTotal = Math.max(before ?? 0, Math.floor(total));
      // Only the first total of a stream runs the engines; later ones stay in the context until
      // another step.
      return before === null ? run((engine) => engine.onRoomLikes?.()) : NOTHING;
    },
    sample,
    endStream() {
      if (!stream) return NOTHING;
      // Saves the day's tops, and sends what the throttle held back.
      const { progress } = sample();
      stream = null;
      // Reported as changed in any case, since `snapshot` returns the empty one from now on.
      return { progress, fires: [], snapshotChanged: true };
    },
    markUnsent: (overlayIds) => stream?.shown.markUnsent(({ overlayId }) => overlayIds.includes(overlayId)),
    snapshot() {
      if (!stream) return EMPTY_STREAM_OVERLAYS_LIVE;
      const { countsLikes, roomTotal, gameId } = stream.context;
      return { live: true, countsLikes, roomTotal, gameId, overlays: stream.shown.overlays() };
    },
  };
}

/** What the pages show between streams: goals at 0, the day's tops, and nothing else. */
export function offlineProgress(
  config: StreamOverlayLiveConfig,
  scene: Pick<OverlayContext, 'gameId' | 'countsLikes' | 'dayStore'>,
): StreamOverlayProgressItem[] {
  // These engines are used for one `reconcile` and then dropped. `justCompleted` is forced to
  // false, so no page celebrates between streams.
  return createTypeEngines({ ...scene, streamId: '', roomTotal: null, overlays: enabledOf(config) })
    .flatMap((engine) => engine.reconcile())
    .map(({ overlayId, state }) => ({ overlayId, state, justCompleted: false }));
}
