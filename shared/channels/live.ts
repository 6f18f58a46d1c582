/*
 * Requests that start, end and move a live session, and pushes that report on it. The pushes reach
 * the main window, or every window while there is none, so another window can't count on them.
 * Statistics travel both ways with one type, wrapped as an answer and bare as a push.
 */
import { z } from 'zod';
import { livePlatformSchema } from '../live/platform-schema.ts';
import type {
  LiveEventLogEntry,
  LivePlayAudio,
  LiveSessionStats,
  LiveStatus,
  LiveStatusAnswer,
} from '../live/session.ts';
import type { Plain } from '../plain.ts';
import type { Failure, IpcResult } from '../result.ts';
import { answers, push, request, unchecked } from './row.ts';

/**
 * `gameId` may be missing or null, so connecting without a game is a valid request. Switching,
 * below, does need one.
 */
const liveConnectSchema = z.object({
  handle: z.string(),
  platform: livePlatformSchema,
  gameId: z.string().nullish(),
});

/**
 * Said at three levels below, because each check reports its own error: undefined fails the outer
 * object, {} fails the string, and { gameId: '' } fails the minimum length. Without it at one
 * level, that case would show zod's default text.
 */
const NO_GAME = 'switchLiveGame requires a gameId';
const switchSchema = z.object({ gameId: z.string(NO_GAME).min(1, NO_GAME) }, NO_GAME);
const done = answers<IpcResult<{ success: true }>>();

export const liveRows = {
  LIVE_CONNECT: request(
    'live:connect',
    'connectToLive',
    [liveConnectSchema],
    answers<IpcResult<{ status: 'connected' }>>(),
  ),
  LIVE_DISCONNECT: request('live:disconnect', 'disconnectFromLive', [], done),
  LIVE_GET_STATUS: request('live:get-status', 'getLiveStatus', [], answers<IpcResult<LiveStatusAnswer>>()),
  LIVE_SWITCH_GAME: request(
    'live:switch-game',
    'switchLiveGame',
    [switchSchema],
    answers<IpcResult<{ status: 'switched' | 'already-active' }>>(),
  ),
  LIVE_STATUS: push('live:status', 'onLiveStatus', 'main-or-all', answers<LiveStatus>()),
  LIVE_PLAY_AUDIO: push('live:play-audio', 'onLivePlayAudio', 'main-or-all', answers<LivePlayAudio>()),
  LIVE_EVENT_LOG: push('live:event-log', 'onLiveEventLog', 'main-or-all', answers<LiveEventLogEntry>()),
  LIVE_STATS: push('live:stats', 'onLiveStats', 'main-or-all', answers<LiveSessionStats>()),
  LIVE_GET_STATS: request('live:get-stats', 'getLiveStats', [], answers<IpcResult<LiveSessionStats>>()),
  LIVE_GET_NICKNAME_SETTINGS: request(
    'live:get-nickname-settings',
    'getNicknameSettings',
    [],
    answers<IpcResult<{ normalizeNicknames: boolean; stripEmoji: boolean }>>(),
  ),
  LIVE_SET_NORMALIZE_NICKNAMES: request(
    'live:set-normalize-nicknames',
    'setNormalizeNicknames',
    [z.boolean()],
    done,
  ),
  LIVE_SET_STRIP_EMOJI: request('live:set-strip-emoji', 'setStripEmoji', [z.boolean()], done),
  LIVE_INJECT_TEST_EVENT: request(
    'live:inject-test-event',
    'injectTestLiveEvent',
    [unchecked<Plain>()],
    answers<Failure>(),
  ),
};
