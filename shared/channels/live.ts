import { z } from 'zod';
import { livePlatformSchema } from '../live/platforms.ts';
import type {
  LiveEventLogEntry,
  LivePlayAudio,
  LiveSessionStats,
  LiveStatus,
  LiveStatusAnswer,
} from '../live/session.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

export const liveConnectSchema = z.object({
  handle: z.string(),
  platform: livePlatformSchema,
  gameId: z.string().nullish(),
});

export const liveRows = {
  LIVE_CONNECT: request(
    'live:connect',
    'connectToLive',
    [liveConnectSchema],
    answers<IpcResult<{ status: 'connected' }>>(),
  ),
  LIVE_DISCONNECT: request(
    'live:disconnect',
    'disconnectFromLive',
    [],
    answers<IpcResult<{ success: true }>>(),
  ),
  LIVE_GET_STATUS: request('live:get-status', 'getLiveStatus', [], answers<IpcResult<LiveStatusAnswer>>()),
  LIVE_STATUS: push('live:status', 'onLiveStatus', 'main-or-all', answers<LiveStatus>()),
  LIVE_PLAY_AUDIO: push('live:play-audio', 'onLivePlayAudio', 'main-or-all', answers<LivePlayAudio>()),
  LIVE_EVENT_LOG: push('live:event-log', 'onLiveEventLog', 'main-or-all', answers<LiveEventLogEntry>()),
  LIVE_STATS: push('live:stats', 'onLiveStats', 'main-or-all', answers<LiveSessionStats>()),
  LIVE_GET_STATS: request('live:get-stats', 'getLiveStats', [], answers<IpcResult<LiveSessionStats>>()),
};
