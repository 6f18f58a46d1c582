import type { Cancel, Clock } from '#shared/clock.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { toFailure } from '#shared/result.ts';
import { sanitizeLiveConfig } from '#shared/stream-overlays/live-config.ts';
import type { DayStateStore } from './day-store.ts';
import { offlineProgress } from './overlay-engine.ts';
import type { ProgressPoster } from './progress-poster.ts';

const STREAM_OVERLAYS_OFFLINE_REPUBLISH_MS = 180_000;
const STREAM_OVERLAYS_OFFLINE_RETRY_MS = 30_000;
const OFFLINE_STOP_CODES = ['UNAUTHORIZED', 'FORBIDDEN', 'NOT_FOUND'];

interface Dependencies {
  getConfig(): Promise<ApiResult>;
  post: ProgressPoster['post'];
  isLive(): boolean;
  dayStore: DayStateStore;
  clock: Pick<Clock, 'after'>;
  log: Log;
}

interface Chosen {
  gameId: string | null;
  countsLikes: boolean;
}

/**
 * Publishes the overlays' idle states between streams. Posts nothing until a game is selected, and then only what has
 * changed: the pages may be counting a stream on another computer with the same account.
 */
export function createStreamOverlaysOfflinePublisher({
  getConfig,
  post,
  isLive,
  dayStore,
  clock,
  log,
}: Dependencies) {
  let chosen: Chosen | null = null;
  let hold: 'starting' | 'started' | null = null;
  let generation = 0;
  let cancelTimer: Cancel | undefined;
  let newest = Promise.resolve();
  /**
   * By overlay: what its page was told, and with which settings. One whose post is under way isn't in it: nobody knows
   * yet what its page will show.
   */
  const delivered = new Map<string, { state: string; settings?: string }>();
  /** The last states of a stream may arrive after the first idle ones. */
  let mayBeOvertaken = false;
  /** An edit made here, or the end of a stream, that the pages haven't been told of. */
  let isUntold = false;

  const isBlocked = () => hold !== null || isLive();

  async function send(scene: Chosen, mine: number): Promise<ApiResult> {
    const answer = await getConfig();
    if (!answer.ok || mine !== generation || isBlocked()) return answer;
    const config = sanitizeLiveConfig(answer.data);
    const settings = new Map(config.overlays.map((overlay) => [overlay.id, JSON.stringify(overlay)]));
    const shown = offlineProgress(config, { ...scene, dayStore }).map((item) => ({
      item,
      told: { state: JSON.stringify(item.state), settings: settings.get(item.overlayId) },
    }));
    // Whoever edits an overlay elsewhere tells its page, perhaps with what a stream there has counted.
    const leavesEdits = !isUntold && delivered.size > 0;
    const due = shown.filter(({ item, told }) => {
      const last = delivered.get(item.overlayId);
      return last?.state !== told.state && !(leavesEdits && last?.settings !== told.settings);
    });
    for (const { item } of due) delivered.delete(item.overlayId);
    const sent = await post(due.map(({ item }) => item));
    if (!sent.ok) {
      // The service may have lost the rest, too.
      delivered.clear();
      if (!OFFLINE_STOP_CODES.includes(sent.code))
        log('warn', "Overlays: couldn't update the pages while offline", { code: sent.code });
    } else if (mine === generation) {
      if (!mayBeOvertaken) for (const { item, told } of shown) delivered.set(item.overlayId, told);
      mayBeOvertaken = false;
      isUntold = false;
    }
    return sent;
  }

  async function run(scene: Chosen, mine: number): Promise<void> {
    const answer = await send(scene, mine).catch((error) => toFailure(error, 'SERVER_ERROR'));
    if (mine !== generation) return;
    if (!answer.ok && OFFLINE_STOP_CODES.includes(answer.code)) chosen = null;
    else
      cancelTimer = clock.after(
        answer.ok ? STREAM_OVERLAYS_OFFLINE_REPUBLISH_MS : STREAM_OVERLAYS_OFFLINE_RETRY_MS,
        publish,
      );
  }

  function supersede(): void {
    generation++;
    cancelTimer?.();
  }

  function publish(): void {
    supersede();
    if (chosen && !isBlocked()) newest = run(chosen, generation);
  }

  function refresh(): void {
    // The connection was lost for good, which doesn't call `endLive`.
    if (hold === 'started' && !isLive()) hold = null;
    isUntold = true;
    publish();
  }

  return {
    refresh,
    setGame(gameId: string | null, platform: LivePlatform): void {
      chosen = { gameId, countsLikes: LIVE_CAPABILITIES[platform].roomLikeTotal };
      refresh();
    },
    /** Pending posts needn't be awaited: they go through the same poster, so before the stream's states. */
    holdForLive(): void {
      hold = 'starting';
      delivered.clear();
      supersede();
    },
    liveStarted(): void {
      hold = 'started';
      mayBeOvertaken = true;
    },
    /** Also called when the application quits, or the streamer signs out, without a stream. */
    endLive(): void {
      isUntold ||= hold !== null;
      hold = null;
      publish();
    },
    settled: (): Promise<void> => newest,
  };
}
