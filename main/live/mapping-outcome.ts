import { errorText } from '#shared/result.ts';
import type { ModResult } from '../mods/transport/mod-bridge.ts';
import type { Live } from './live.ts';
import type { Firing } from './mapping-execution.ts';
import type { DispatchStatus } from './telemetry.ts';
import { emitDomainEvent } from './telemetry.ts';

const TELEMETRY_TRIGGERS: ReadonlyMap<string, string> = new Map([
  ['follower', 'follow'],
  ['chat_command', 'chat'],
  ['gift', 'gift'],
  ['like', 'like'],
  ['share', 'share'],
  ['subscribe', 'subscribe'],
]);
export const toTelemetryTriggerType = (trigger: string): string =>
  TELEMETRY_TRIGGERS.get(trigger) ?? 'manual';

const dispatchStatus = (result: ModResult): DispatchStatus => {
  if (result.ok) return 'dispatched';
  if (result.code === 'MOD_UNREACHABLE') return 'unreachable';
  return result.code === 'MOD_NON_JSON' ? 'non_json' : 'failed';
};

interface Details {
  /** The service's id of the session that the command belongs to, which may have ended since. */
  sessionId: string | null;
  /** Credentials for the game were held when the command first went out. */
  signed: boolean;
  /** The delivery threw instead of returning a failure. */
  thrown: boolean;
  triggerType: string;
}

/** Reports a game command's result to the log, the statistics and, after a failure, the streamer. */
export function reportOutcome(
  live: Live,
  { gameId, engine, mapping, command }: Firing,
  result: ModResult,
  { sessionId, signed, thrown, triggerType }: Details,
): void {
  const { deps, modAuthState } = live;
  const { log, telemetry, clock } = deps;
  const status = dispatchStatus(result);
  const commandCode = command.code;
  const about = { engine, commandCode };
  // The mod has no part in it, and hundreds at once would push everything else out of the session log.
  const isDropped = !result.ok && result.code === 'SESSION_OVER';
  if (!isDropped) {
    emitDomainEvent(
      { log, telemetry, now: clock.now() },
      result.ok
        ? { kind: 'mod.ack', ...about }
        : { kind: 'mod.error', ...about, status, code: result.code, message: result.message },
    );
  }
  telemetry.command?.({
    sessionId,
    gameId,
    mappingId: mapping.id,
    commandId: command.id,
    commandCode,
    triggerType,
    giftId: mapping.giftId ?? null,
    status: result.ok ? 'dispatched' : 'failed',
    error: result.ok ? null : result.message,
    engine,
    dispatchStatus: status,
  });
  if (result.ok) return;

  const { code, message } = result;
  if (thrown)
    log('error', 'Live: Failed to send command', { commandCode, engine, error: errorText(message) });
  else if (!isDropped)
    log('error', 'Live: Mod rejected command', { commandCode, engine, signed, modAuthState, code, message });
  // The feed is that of another stream or game by now, or waits for the next one.
  if (live.sessionId !== sessionId || live.config?.gameId !== gameId) return;
  const label = thrown ? `Failed to send command: ${commandCode}` : `Mod rejected ${commandCode}: ${message}`;
  // One line for a whole combo, which would otherwise push every gift out of the feed.
  const coalesceKey = `failed:${commandCode}:${code}`;
  deps.push('LIVE_EVENT_LOG', { trigger: mapping.trigger, label, timestamp: clock.now(), coalesceKey });
}
