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
  /** By overlay. One whose post is under way isn't in it: nobody knows yet what its page will show. */
  const delivered = new Map<string, string>();

  const isBlocked = () => hold !== null || isLive();

  async function send(scene: Chosen, mine: number): Promise<ApiResult> {
    const config = await getConfig();
    if (!config.ok || mine !== generation || isBlocked()) return config;
    const items = offlineProgress(sanitizeLiveConfig(config.data), { ...scene, dayStore })
      .map((item) => ({ item, key: JSON.stringify(item.state) }))
      .filter(({ item, key }) => delivered.get(item.overlayId) !== key);
    for (const { item } of items) delivered.delete(item.overlayId);
    const answer = await post(items.map(({ item }) => item));
    if (answer.ok && mine === generation)
      for (const { item, key } of items) delivered.set(item.overlayId, key);
    if (!answer.ok && !OFFLINE_STOP_CODES.includes(answer.code)) {
      log('warn', "Overlays: couldn't update the pages while offline", { code: answer.code });
    }
    return answer;
  }

  async function run(scene: Chosen, mine: number): Promise<void> {
    const answer = await send(scene, mine).catch((error) => toFailure(error, 'SERVER_ERROR'));
    if (mine !== generation) return;
    // The service may have lost the rest, too.
    if (!answer.ok) delivered.clear();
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
    },
    endLive(): void {
      hold = null;
      publish();
    },
    settled: (): Promise<void> => newest,
  };
}
