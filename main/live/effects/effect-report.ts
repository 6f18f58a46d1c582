import type { Live } from '../live.ts';
import type { CommandExecutionRecord } from '../telemetry.ts';

type Details = Pick<CommandExecutionRecord, 'commandCode' | 'triggerType' | 'giftId'> &
  Partial<Pick<CommandExecutionRecord, 'status' | 'error'>>;

/** Reports an effect outside the game to the statistics of its commands. */
export function reportEffect(
  { deps, sessionId }: Pick<Live, 'deps' | 'sessionId'>,
  mappingId: string,
  details: Details,
): void {
  deps.telemetry.command?.({ sessionId, mappingId, status: 'dispatched', ...details });
}
