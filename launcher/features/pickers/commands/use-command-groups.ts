import { useDeferredValue, useMemo } from 'react';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';

const GENERAL = 'General';

export interface CommandGroup {
  /** The category as the catalogue names it. */
  key: string;
  label: string;
  /** Its place among all groups, whatever is searched. */
  index: number;
  /** Every enabled command of the category. */
  commands: readonly GameCommand[];
  /** Those that the search and the filter leave. */
  matches: readonly GameCommand[];
}

interface Options {
  /** As typed; the groups follow it at low priority. */
  search?: string;
  /** Blanks at the ends of the search count too. */
  keepsBlanks?: boolean;
  /** A category's name finds all its commands. */
  searchesCategory?: boolean;
  /** What commands without a category are listed under. */
  uncategorised?: 'general' | 'other';
  /** Keep it stable between renders. */
  filter?: (command: GameCommand, category: string) => boolean;
}

/** A game's enabled commands by category, in catalogue order. Groups without a match stay, for menus and chips. */
export function useCommandGroups(commands: readonly GameCommand[], options: Options = {}) {
  const { search = '', keepsBlanks, searchesCategory, uncategorised = 'general', filter } = options;
  const t = useT();
  const tCatalog = useTCatalog();
  const query = useDeferredValue((keepsBlanks ? search : search.trim()).toLowerCase());

  const enabled = useMemo(() => commands.filter((command) => command.enabled), [commands]);

  const categories = useMemo(() => {
    const fallback = uncategorised === 'general' ? GENERAL : '';
    const keyOf = ({ category }: GameCommand) => category || fallback;
    const labelOf = (key: string) => (key === GENERAL ? t('General') : key ? tCatalog(key) : t('Other'));
    return [...new Set(enabled.map(keyOf))].map((key, index) => ({
      key,
      label: labelOf(key),
      index,
      commands: enabled.filter((command) => keyOf(command) === key),
    }));
  }, [enabled, uncategorised, t, tCatalog]);

  const searchKeys = useMemo(() => {
    const both = (text?: string) => (text ? [text, tCatalog(text)] : []);
    const keyOf = ({ code, name, description }: GameCommand) =>
      [code, ...both(name), ...both(description)].join('\n').toLowerCase();
    return new Map(enabled.map((command) => [command, keyOf(command)]));
  }, [enabled, tCatalog]);

  const groups = useMemo(
    () =>
      categories.map((group): CommandGroup => {
        const isNamed = searchesCategory && group.label.toLowerCase().includes(query);
        const matches = group.commands.filter(
          (command) =>
            (isNamed || searchKeys.get(command)?.includes(query)) && (filter?.(command, group.key) ?? true),
        );
        return { ...group, matches };
      }),
    [categories, searchKeys, query, searchesCategory, filter],
  );

  return { enabled, groups, query };
}
