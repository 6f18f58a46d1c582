import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { normalizeParams } from '#launcher/features/pickers/commands/command-params.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { clampToLimit } from '#shared/limits.ts';
import type { EventPool } from '#shared/rules/event-pool.ts';
import { EVENT_POOL_DEFAULT_WEIGHT, EVENT_POOL_LIMITS, effectiveWeight } from '#shared/rules/event-pool.ts';

/** A random choice of events while it is being edited; it may still have too few of them. */
export interface DraftPool {
  pick: number;
  weighted: boolean;
  events: { commandId: string; params: CommandValues; weight: number }[];
}

interface PoolOwner {
  commandId: string | null;
  commandParams: CommandValues;
}

/** Each event's chance in whole percent. Together they are exactly 100: the largest remainders are rounded up. */
export function eventPoolChances(pool: EventPool): number[] {
  const weights = pool.events.map((event) => effectiveWeight(pool, event));
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  const exact = weights.map((weight) => (weight / total) * 100);
  const chances = exact.map(Math.floor);
  const missing = 100 - chances.reduce((sum, chance) => sum + chance, 0);
  const byRemainder = exact
    .map((chance, index) => ({ index, remainder: chance - Math.floor(chance) }))
    .sort((a, b) => b.remainder - a.remainder);
  for (const { index } of byRemainder.slice(0, missing)) chances[index] = (chances[index] ?? 0) + 1;
  return chances;
}

/** At least one event is always left out, or nothing would be random. */
const fittingPick = (pick: number, events: number): number =>
  clampToLimit(pick || 1, { min: 1, max: Math.max(1, events - 1) });

export function buildEventPool(pool: DraftPool | null, commands: readonly GameCommand[]): EventPool | null {
  if (!pool || pool.events.length < EVENT_POOL_LIMITS.events.min) return null;
  const events = pool.events.slice(0, EVENT_POOL_LIMITS.events.max);
  return {
    pick: fittingPick(pool.pick, events.length),
    weighted: pool.weighted,
    events: events.map(({ commandId, params, weight }) => ({
      commandId,
      commandParams: normalizeParams(commandId, params, commands),
      weight: clampToLimit(weight, EVENT_POOL_LIMITS.weight),
    })),
  };
}

/** Starts a pool with the draft's current event. */
export const startPool = ({ commandId, commandParams }: PoolOwner): DraftPool => ({
  pick: 1,
  weighted: false,
  events: commandId ? [{ commandId, params: { ...commandParams }, weight: EVENT_POOL_DEFAULT_WEIGHT }] : [],
});

/** Keeps the draft's own event in sync with the pool's first. */
export function poolPatch(pool: DraftPool | null): { pool: DraftPool | null } & Partial<PoolOwner> {
  if (!pool) return { pool };
  const [head] = pool.events;
  return {
    pool: { ...pool, pick: fittingPick(pool.pick, pool.events.length) },
    commandId: head?.commandId ?? null,
    commandParams: { ...head?.params },
  };
}
