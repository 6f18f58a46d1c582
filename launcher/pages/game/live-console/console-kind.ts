/*
 * Reduces the connection state, the routed and picked games, the handle and the error to one kind
 * for the console. The first match wins, so the order of the checks is the rule.
 */
import type { LiveController } from '#launcher/features/live/use-live-controller.ts';

export type OnAirKind = 'live' | 'reconnecting' | 'ending';
export type OffAirKind = 'unrouted' | 'elsewhere' | 'connecting' | 'notPicked' | 'noHandle' | 'error' | 'off';

export interface ConsoleInputs extends Pick<LiveController, 'state' | 'isConnecting' | 'isEnding' | 'error'> {
  gameId: string;
  routedId: string | null;
  liveGameId: string | null;
  handle: string | null;
}

export function consoleKind(inputs: ConsoleInputs): OnAirKind | OffAirKind {
  const { state, gameId, routedId } = inputs;
  // The stream is over well before the service has confirmed it.
  if (inputs.isEnding && state !== 'disconnected') return 'ending';
  if (state === 'reconnecting') return 'reconnecting';
  if (state === 'connected') {
    if (!routedId) return 'unrouted';
    return routedId === gameId ? 'live' : 'elsewhere';
  }
  if (inputs.isConnecting) return 'connecting';
  // Stands before the handle check: with 'b' picked on the page of 'a' and no handle, the answer
  // is 'notPicked'.
  if (inputs.liveGameId !== gameId) return 'notPicked';
  if (!inputs.handle) return 'noHandle';
  return inputs.error ? 'error' : 'off';
}
