/*
 * Builds, names and weighs the entries of a lucky profile without holding any state. New entries
 * get their texts cut to the shared bounds as they are created, and `withAdded` joins them to a
 * list up to a given limit. For an existing list, `candidatesOf` looks up each command in the
 * catalogue and keeps what can be drawn, and `entryOdds` turns that result into chances. Naming
 * takes a looser lookup than drawing, so an entry that can no longer win still reads well.
 */
import { commandDefaults } from '#launcher/features/pickers/commands/command-params.ts';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import type { TranslateCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { LUCKY_ENTRY_BOUNDS, LUCKY_QUICK_START_ENTRIES } from '#shared/lucky/bounds.ts';
import type { LuckyCandidate, LuckyCatalog } from '#shared/lucky/eligibility.ts';
import { eligibleEntries, isLuckyCommandSensitive, resolveLuckyCommand } from '#shared/lucky/eligibility.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { luckyOddsFraction } from '#shared/lucky/odds.ts';
import { totalPickWeight } from '#shared/lucky/pick.ts';
import type { LuckyChallengeEntry, LuckyCommandEntry, LuckyEntry } from '#shared/lucky/records.ts';
import { cutUnits } from '#shared/text.ts';

const { weight, recurrence, delayMs, labelMaxLength, params } = LUCKY_ENTRY_BOUNDS;

/**
 * The first trim keeps leading spaces from using up the length; the second removes a space that
 * the cut has left at the end.
 */
export const cleanLabel = (text: string): string => cutUnits(text.trim(), labelMaxLength).trim();

/** One parameter out of bounds would make the service refuse the whole profile. */
export const sanitizeParams = (values: Readonly<Record<string, string>>): Record<string, string> =>
  Object.fromEntries(
    Object.entries(values)
      .filter(([name]) => name && name !== '__proto__' && name.length <= params.keyMaxLength)
      .slice(0, params.maxKeys)
      .map(([name, value]) => [name, cutUnits(value, params.valueMaxLength)]),
  );

/**
 * A function and not a shared object, because each entry needs an id of its own, even when two
 * come from the same command.
 */
const newEntryFields = () => ({ id: crypto.randomUUID(), enabled: true, weight: weight.default });

/**
 * The null label lets `entryDisplayLabel` show the command's current name. Both id and code are
 * stored, so the command can still be found by its code when its id has changed.
 */
export const createLuckyCommandEntry = (command: GameCommand): LuckyCommandEntry => ({
  ...newEntryFields(),
  type: 'command',
  label: null,
  commandId: command.id,
  commandCode: command.code,
  commandParams: sanitizeParams(commandDefaults(command)),
  keyboardKeys: null,
  keyboardDurationMs: null,
  recurrence: recurrence.default,
  delayMs: delayMs.default,
});

export const createLuckyChallengeEntry = (): LuckyChallengeEntry => ({
  ...newEntryFields(),
  type: 'challenge',
  label: '',
});

/**
 * Filtering comes before the cut, so a disabled or sensitive command doesn't shorten the set while
 * others are left. Catalogue order decides which ones get in.
 */
export const quickStartEntries = (kind: LuckyKind, commands: readonly GameCommand[]): LuckyCommandEntry[] =>
  commands
    .filter((command) => command.enabled && !isLuckyCommandSensitive(command))
    .slice(0, LUCKY_QUICK_START_ENTRIES[kind])
    .map(createLuckyCommandEntry);

/** A list may be over `max` after a change of design; it loses nothing for that. */
export const withAdded = (entries: readonly LuckyEntry[], added: readonly LuckyEntry[], max: number) => [
  ...entries,
  ...added.slice(0, Math.max(0, max - entries.length)),
];

/** Null for a challenge, and for a command that is gone or switched off. */
export const resolveEntryCommand = (entry: LuckyEntry, { byId, byCode }: LuckyCatalog): GameCommand | null =>
  entry.type === 'command' ? resolveLuckyCommand(entry, byId, byCode) : null;

/**
 * The type is tested first because a challenge also resolves to null, and it must not count as
 * missing.
 */
export const isUnavailable = (entry: LuckyEntry, catalog: LuckyCatalog): boolean =>
  entry.type === 'command' && !resolveEntryCommand(entry, catalog);

export const candidatesOf = (entries: readonly LuckyEntry[], catalog: LuckyCatalog) =>
  eligibleEntries(entries, { resolveCommand: (entry) => resolveEntryCommand(entry, catalog) });

/** Each candidate's chance as a fraction, by its id. */
export function entryOdds(candidates: readonly LuckyCandidate[]): Map<string, number> {
  // The total covers the candidates alone, so an entry that can't win takes no share from the
  // others. Its id is absent from the map, and a lookup gives undefined.
  const total = totalPickWeight(candidates);
  return new Map(candidates.map((candidate) => [candidate.id, luckyOddsFraction(candidate.weight, total)]));
}

export function entryDisplayLabel(
  entry: LuckyEntry,
  catalog: LuckyCatalog,
  tCatalog: TranslateCatalog,
): string {
  if (entry.type === 'challenge') return entry.label;
  // A command that is switched off still has its name.
  const command = catalog.byId.get(entry.commandId) ?? catalog.byCode.get(entry.commandCode);
  // `||` makes an empty label fall through just as null does. The order is own label, then command
  // name, then the stored code.
  return entry.label || (command ? commandName(command, tCatalog) : entry.commandCode);
}
