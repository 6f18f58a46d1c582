import type { liveRows } from '#shared/channels/live.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import type { GoLive } from '../live/go-live.ts';
import type { LiveManager } from '../live/live-manager.ts';

interface Operations {
  manager: LiveManager;
  goLive: GoLive;
}

export const liveChannels = ({ manager, goLive }: Operations): HandlersOf<typeof liveRows> => ({
  LIVE_CONNECT: (input) => goLive.runLiveConnect(input),
  LIVE_DISCONNECT: () => goLive.endLive(),
  LIVE_GET_STATUS() {
    const { gameId, ...status } = manager.status;
    return ok({ ...status, ...(manager.activeGameId && { gameId }) });
  },
  LIVE_GET_STATS: () => ok(manager.sessionStats),
});
