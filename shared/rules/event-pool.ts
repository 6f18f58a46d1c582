import type { z } from 'zod';
import { clamp } from '../limits.ts';
import type { eventPoolSchema } from './event-pool-schema.ts';

export const EVENT_POOL_LIMITS = {
  pick: { min: 1, max: 25 },
  events: { min: 2, max: 25 },
  weight: { min: 1, max: 100 },
} as const;
export const EVENT_POOL_DEFAULT_WEIGHT = 10;

export type EventPool = z.output<typeof eventPoolSchema>;
export type EventPoolEvent = EventPool['events'][number];

export function effectiveWeight(pool: EventPool, event: EventPoolEvent): number {
  if (!pool.weighted) return 1;
  const weight = Number.isFinite(event.weight) ? event.weight : EVENT_POOL_DEFAULT_WEIGHT;
  return clamp(Math.round(weight), EVENT_POOL_LIMITS.weight);
}

/** Draws `pick` different events. `random` gives a number from 0 up to, but not including, 1. */
export function pickPoolEvents(pool: EventPool, random: () => number = Math.random): EventPoolEvent[] {
  const remaining = [...pool.events];
  const drawn: EventPoolEvent[] = [];
  const count = Math.min(Math.max(Math.trunc(pool.pick) || 1, 0), remaining.length);
  while (drawn.length < count) {
    let roll = random() * remaining.reduce((sum, event) => sum + effectiveWeight(pool, event), 0);
    const hit = remaining.findIndex((event) => {
      roll -= effectiveWeight(pool, event);
      return roll < 0;
    });
    drawn.push(...remaining.splice(hit < 0 ? remaining.length - 1 : hit, 1));
  }
  return drawn;
}

type PoolHead = { eventPool?: EventPool | null; commandId?: string | null; commandParams?: string | null };

/**
 * A rule with a pool also carries the pool's first event as its own, so that it still does something sensible
 * where pools are switched off.
 */
export function withPoolHead<T extends PoolHead>(input: T): T {
  const head = input.eventPool?.events[0];
  return head ? { ...input, commandId: head.commandId, commandParams: head.commandParams } : input;
}
