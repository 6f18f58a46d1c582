import { errorText } from '#shared/result.ts';
import type { Live } from './live.ts';

export type Effect<E> = (live: Live, event: E) => void;

/** Runs effects in their order; one that fails stops neither the others nor the connection. */
export function runEffects<E>(live: Live, effects: readonly Effect<E>[], event: E): void {
  for (const effect of effects) {
    try {
      effect(live, event);
    } catch (error) {
      const { name } = effect;
      live.deps.log('error', 'Live: Effect failed', { effect: name, error: errorText(error) });
    }
  }
}
