import { z } from 'zod';

export const EVENT_POOL_LIMITS = {
  pick: { min: 1, max: 25 },
  events: { min: 2, max: 25 },
  weight: { min: 1, max: 100 },
} as const;
export const EVENT_POOL_DEFAULT_WEIGHT = 10;

const whole = ({ min, max }: { min: number; max: number }) => z.number().int().min(min).max(max);

const eventPoolEventSchema = z.object({
  commandId: z.string().min(1),
  commandParams: z.string().nullable().default(null),
  weight: whole(EVENT_POOL_LIMITS.weight).default(EVENT_POOL_DEFAULT_WEIGHT),
});

export const eventPoolSchema = z
  .object({
    pick: whole(EVENT_POOL_LIMITS.pick).default(1),
    weighted: z.boolean().default(false),
    events: z
      .array(eventPoolEventSchema)
      .min(EVENT_POOL_LIMITS.events.min)
      .max(EVENT_POOL_LIMITS.events.max)
      .refine((events) => new Set(events.map((event) => event.commandId)).size === events.length, {
        message: 'Each event can only be in the pool once.',
      }),
  })
  .refine((pool) => pool.pick <= pool.events.length, {
    message: 'pick cannot exceed the number of events.',
    path: ['pick'],
  });

export type EventPoolEvent = z.output<typeof eventPoolEventSchema>;
export type EventPool = z.output<typeof eventPoolSchema>;

export function effectiveWeight(pool: EventPool, event: EventPoolEvent): number {
  if (!pool.weighted) return 1;
  const weight = Number.isFinite(event.weight) ? event.weight : EVENT_POOL_DEFAULT_WEIGHT;
  const { min, max } = EVENT_POOL_LIMITS.weight;
  return Math.min(max, Math.max(min, Math.round(weight)));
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
