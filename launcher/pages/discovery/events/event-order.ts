import type { CommandGroup } from '#launcher/features/pickers/commands/use-command-groups.ts';
import type { Locale, TranslateCatalog } from '#launcher/kit/text.ts';

export type EventOrder = 'highlights' | 'az';

export interface EventRow {
  id: string;
  name: string;
  category: string;
  /** Empty when it would only repeat the name. */
  description: string;
}

/** The first item of every group, then the second of every group, and so on. */
const roundRobin = <T>(groups: T[][]): T[] =>
  groups
    .flatMap((group) => group.map((item, turn) => ({ item, turn })))
    .sort((a, b) => a.turn - b.turn)
    .map(({ item }) => item);

/** The groups' matches as the panel shows them. */
export function orderEvents(
  groups: readonly Pick<CommandGroup, 'label' | 'matches'>[],
  order: EventOrder,
  tCatalog: TranslateCatalog,
  locale: Locale,
): EventRow[] {
  const rows = groups.map(({ label, matches }) =>
    matches.map((command): EventRow => {
      const name = command.name ? tCatalog(command.name) : command.code;
      const description = command.description ? tCatalog(command.description).trim() : '';
      const repeatsName = description.toLowerCase() === name.trim().toLowerCase();
      return { id: command.id, name, category: label, description: repeatsName ? '' : description };
    }),
  );
  if (order === 'az') return rows.flat().sort((a, b) => a.name.localeCompare(b.name, locale));
  const inTurns = (isDescribed: boolean) =>
    roundRobin(rows.map((group) => group.filter((row) => Boolean(row.description) === isDescribed)));
  return [...inTurns(true), ...inTurns(false)];
}
