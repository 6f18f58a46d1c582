import type { Translate, TranslateCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { ParsedActivity } from '#shared/live/activity-labels.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import { commandName, keysOf, poolOf, poolWords } from '../rules/mapping-words.ts';
import type { ActivityEntry } from './activity-list.ts';

/** The longest that a game takes to refuse a command: 20 s for its answer, and the way there and back. */
const ANSWER_MS = 25_000;

export interface LookupRow {
  trigger: string;
  /** Null: any gift. */
  giftId: string | null;
  likesRequired: number;
  recurrence: number;
  delayMs: number;
  /** Empty when the gift event fires nothing in the game. */
  name: string;
  /** The commands that it may send. */
  codes: readonly string[];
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

  function eventOf(mapping: TriggerMapping): Pick<LookupRow, 'name' | 'codes'> {
    if (rules.isKeyboard) return { name: keysOf(mapping).join(' + '), codes: [] };
    const pool = drawsAtRandom && poolOf(mapping);
    const events = (pool && mapping.eventPool?.events) || [mapping];
    const sent = events.flatMap(({ commandId }) => commands.get(commandId ?? '') ?? []);
    const [first] = sent;
    const name = first && (pool ? poolWords(pool, t) : commandName(first, tCatalog));
    return { name: name ?? '', codes: sent.map(({ code }) => code) };
  }

  return rules.mappings
    .filter(({ enabled }) => enabled)
    .map((mapping) => ({
      trigger: mapping.trigger,
      giftId: (mapping.trigger === 'gift' && mapping.giftId) || null,
      likesRequired: mapping.likesRequired || USUAL_LIKES,
      recurrence: Math.max(1, mapping.recurrence || 1),
      delayMs: mapping.delayMs ?? 0,
      ...eventOf(mapping),
    }));
}

/** `count` is null when a command of it failed: how often it ran isn't known then. */
export type Fired = { name: string; more: number; count: number | null } | 'none';

/** What an action set off. Null when its gift events fire nothing in the game. */
export function firedFor(
  { trigger, giftId, failures }: Pick<ActivityEntry, 'trigger' | 'giftId' | 'failures'>,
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
  const { name, codes, delayMs, recurrence } = first;
  const hasFailed = codes.some((code) => (failures?.get(code) ?? Infinity) <= delayMs + ANSWER_MS);
  // The session writes a line for each firing of each of these rules.
  const isOneFiring = trigger === 'like' || trigger === 'share';
  return {
    name,
    more: isOneFiring ? 0 : others.length,
    count: hasFailed ? null : isOneFiring ? 1 : action.units * recurrence,
  };
}
