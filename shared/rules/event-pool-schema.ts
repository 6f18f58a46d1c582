import { z } from 'zod';
import type { Limit } from '../limits.ts';
import { EVENT_POOL_DEFAULT_WEIGHT, EVENT_POOL_LIMITS } from './event-pool.ts';

const whole = ({ min, max }: Limit) => z.number().int().min(min).max(max);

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
