import { t } from '#launcher/kit/text.ts';
import type { EventPool } from '#shared/rules/event-pool.ts';
import { pickPoolEvents } from '#shared/rules/event-pool.ts';
import type { DraftPool } from '../draft/event-pool-drafts.ts';
import type { TestEvent, TestResult } from './test-button.tsx';

/** A draft's events as the draw and the chances take them. */
export const drawable = ({ pick, weighted, events }: DraftPool): EventPool => ({
  pick,
  weighted,
  events: events.map(({ commandId, weight }) => ({ commandId, commandParams: null, weight })),
});

/** Draws once and fires what it drew, in turn. Like the live draw, it leaves out commands that `names` lacks. */
export async function rollTest(
  pool: DraftPool,
  names: ReadonlyMap<string, string>,
  test: TestEvent,
): Promise<TestResult> {
  const events = pool.events.filter(({ commandId }) => names.has(commandId));
  const drawn = pickPoolEvents(drawable({ ...pool, events })).map(({ commandId }) => commandId);
  for (const id of drawn) {
    const result = await test(id, events.find(({ commandId }) => commandId === id)?.params ?? {});
    if (!result.ok) return result;
  }
  if (!drawn.length) return { ok: false, message: t('No events available yet') };
  return { ok: true, message: t('Picked {events}', { events: drawn.map((id) => names.get(id)).join(', ') }) };
}
