import { DEFAULT_RECONNECT_POLICY } from './connectors/connector.ts';
import { newRelayResumeState } from './connectors/relay-frames.ts';
import type { Live } from './live.ts';
import { cancelDispatches, emptyLiveConfig, isActive } from './live.ts';
import { newLiveSession } from './session.ts';
import { endFeeds } from './session-course.ts';
import { cancelStatsPush, resetStats } from './session-stats.ts';
import { emitConnectionEvent, endGrace, livePlatform, setState } from './status.ts';

const USER_DISCONNECTED = 'User disconnected';

/**
 * Ends everything that belongs to one session: timers, the connector, what was counted. The configuration, the mod's
 * credentials and the state stay; the caller sets the state afterwards.
 */
export function cleanup(live: Live): void {
  const { connection, config, deps } = live;
  endFeeds(live);
  if (config?.engine === 'keyboard' && config.gameId) deps.keyboard?.clearQueueForGame(config.gameId);
  connection.cancelReconnect?.();
  connection.cancelReconnect = null;
  cancelDispatches(live);
  cancelStatsPush(live);
  const { connector } = connection;
  connection.connector = null;
  connector?.removeAllListeners();
  connector?.disconnect();
  live.session = newLiveSession(emptyLiveConfig('', livePlatform(live)), deps);
  resetStats(live);
  connection.outage = null;
  connection.policy = DEFAULT_RECONNECT_POLICY;
  connection.resume = newRelayResumeState();
  endGrace(live);
  const { sessionId } = live;
  live.sessionId = null;
  if (sessionId) deps.sessionEnded?.(sessionId);
}

export function disconnect(live: Live, reason: string = USER_DISCONNECTED): void {
  live.connectId += 1;
  if (isActive(live)) emitConnectionEvent(live, 'disconnect', reason);
  cleanup(live);
  setState(live, 'disconnected', reason === USER_DISCONNECTED ? undefined : reason);
}
