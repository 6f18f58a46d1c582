import type { LiveSender } from '#shared/live/events.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { Live } from './live.ts';
import type { ExecuteMappingOptions } from './mapping-execution.ts';
import { executeMapping, repeatStaggered } from './mapping-execution.ts';

interface Firings extends Pick<ExecuteMappingOptions, 'skipLog'> {
  /** How often the rule's condition was met by one event. */
  times?: number;
}

/** One event fires a rule with all its repetitions, one after another. Each firing sounds once. */
export function executeRepeatedly(
  live: Live,
  mapping: TriggerMapping,
  label: string,
  sender: LiveSender,
  { times = 1, skipLog }: Firings = {},
): void {
  const repetitions = mapping.recurrence || 1;
  repeatStaggered(live, times * repetitions, (n) =>
    executeMapping(live, mapping, label, sender, { skipLog, skipAudio: n % repetitions > 0 }),
  );
}

export interface OwnRule {
  /** With a colon, which no stored rule has. */
  id: string;
  gameId: string;
  trigger: TriggerMapping['trigger'];
  giftId?: string | null;
  commandId: string | null;
  commandParams?: Record<string, string> | null;
  keyboardKeys?: readonly string[] | null;
  keyboardDurationMs?: number | null;
  recurrence?: number;
  delayMs?: number;
}

/** A rule that the streamer didn't set up as one: a reached goal or a drawn prize fires like any other. */
export const syntheticMapping = ({ commandParams, keyboardKeys, ...rule }: OwnRule): TriggerMapping => ({
  ...rule,
  enabled: true,
  commandParams: JSON.stringify(commandParams ?? {}),
  keyboardKeys: keyboardKeys ? JSON.stringify(keyboardKeys) : null,
});
