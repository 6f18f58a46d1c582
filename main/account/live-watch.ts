import type { Push } from '#shared/channels/table.ts';
import type { LiveState } from '#shared/live/session.ts';

/**
 * Forwards the live session's pushes, and calls `changed` when it has connected or ended. It reads the state itself,
 * since the pushed one hides short interruptions.
 */
export function watchLive(
  push: Push,
  state: () => LiveState,
  changed: (state: 'connected' | 'disconnected') => void,
): Push {
  let last: LiveState = 'disconnected';
  return (channel, payload) => {
    push(channel, payload);
    const present = state();
    if (channel !== 'LIVE_STATUS' || present === last) return;
    last = present;
    if (present === 'connected' || present === 'disconnected') changed(present);
  };
}
