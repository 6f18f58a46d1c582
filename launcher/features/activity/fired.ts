import type { Translate, TranslateCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { commandName, keysOf, poolOf, poolWords } from '../rules/mapping-words.ts';

const USUAL_LIKES = 15;

export interface LookupRow {
  trigger: string;
  /** Null: any gift. */
  giftId: string | null;
  likesRequired: number;
  recurrence: number;
  /** Empty when the gift event fires nothing in the game. */
  name: string;
}

export interface GameRules {
  mappings: readonly TriggerMapping[];
  commands: readonly GameCommand[];
  isKeyboard: boolean;
}

interface Wording {
  t: Translate;
  tCatalog: TranslateCatalog;
  drawsAtRandom: boolean;
}

export function lookupRows(rules: GameRules, { t, tCatalog, drawsAtRandom }: Wording): LookupRow[] {
  const commands = new Map(rules.commands.filter(({ enabled }) => enabled).map((one) => [one.id, one]));

  function nameOf(mapping: TriggerMapping): string {
    if (rules.isKeyboard) return keysOf(mapping).join(' + ');
    const pool = drawsAtRandom && poolOf(mapping);
    if (pool)
      return mapping.eventPool?.events.some(({ commandId }) => commands.has(commandId))
        ? poolWords(pool, t)
        : '';
    const command = commands.get(mapping.commandId ?? '');
    return command ? commandName(command, tCatalog) : '';
  }

  return rules.mappings
    .filter(({ enabled }) => enabled)
    .map((mapping) => ({
      trigger: mapping.trigger,
      giftId: (mapping.trigger === 'gift' && mapping.giftId) || null,
      likesRequired: mapping.likesRequired || USUAL_LIKES,
      recurrence: Math.max(1, mapping.recurrence || 1),
      name: nameOf(mapping),
    }));
}

export type Fired = { name: string; more: number; count: number } | 'none';

/** What an action set off. Null when its gift events fire nothing in the game. */
export function firedFor(
  { trigger, giftId }: Pick<LiveEventLogEntry, 'trigger' | 'giftId'>,
  action: ParsedActivity,
  rows: readonly LookupRow[],
): Fired | null {
  const hits = rows.filter(
    (row) =>
      row.trigger === trigger &&
      (row.giftId === null || row.giftId === giftId) &&
      (action.likes === null || row.likesRequired === action.likes),
  );
  if (!hits.length) return 'none';
  const [first, ...others] = hits.filter(({ name }) => name);
  if (!first) return null;
  // The session writes a line for each firing of each of these rules.
  if (trigger === 'like' || trigger === 'share') return { name: first.name, more: 0, count: 1 };
  return { name: first.name, more: others.length, count: action.units * first.recurrence };
}
