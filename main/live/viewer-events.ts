import type { LiveViewerEvents } from '#shared/live/events.ts';
import { errorText } from '#shared/result.ts';
import type { LiveConnector } from './connectors/connector.ts';
import { handleGift } from './gift-intake.ts';
import type { Live } from './live.ts';

type Handler<E extends keyof LiveViewerEvents> = (live: Live, payload: LiveViewerEvents[E]) => void;

/** Who answers what viewers do. */
const HANDLERS: { [E in keyof LiveViewerEvents]?: Handler<E> } = {
  gift: handleGift,
};

export function listenToViewers(live: Live, connector: LiveConnector): void {
  for (const name of Object.keys(HANDLERS) as (keyof LiveViewerEvents)[]) {
    const handler = HANDLERS[name] as Handler<typeof name>;
    connector.on(name, (payload) => runEffects(live, [handler], payload));
  }
}

/** Runs effects in their order; one that fails stops neither the others nor the connection. */
export function runEffects<E>(
  live: Live,
  effects: readonly ((live: Live, event: E) => void)[],
  event: E,
): void {
  for (const effect of effects) {
    try {
      effect(live, event);
    } catch (error) {
      const { name } = effect;
      live.deps.log('error', 'Live: Effect failed', { effect: name, error: errorText(error) });
    }
  }
}
