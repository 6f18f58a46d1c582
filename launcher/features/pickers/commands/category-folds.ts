import { useState } from 'react';
import type { CommandGroup } from './use-command-groups.ts';

const CATEGORY_COLLAPSE_THRESHOLD = 20;
const NEVER_DEFAULT_COLLAPSE: ReadonlySet<string> = new Set(['Rizov Uzirevu']);

/** A large category starts collapsed, and toggling turns that around. */
export const isCategoryCollapsed = (count: number, isToggled: boolean, name = ''): boolean =>
  (count > CATEGORY_COLLAPSE_THRESHOLD && !NEVER_DEFAULT_COLLAPSE.has(name)) !== isToggled;

export interface CategoryFolds {
  isCollapsed: (group: CommandGroup) => boolean;
  toggle: (group: CommandGroup) => void;
}

interface Options {
  /** Every category is open while there is one. */
  query: string;
  /** Its category is always open. */
  chosenId?: string | null;
  /** The categories of `NEVER_DEFAULT_COLLAPSE` start open whatever their size. */
  withExemptions?: boolean;
}

export function useCategoryFolds({ query, chosenId, withExemptions }: Options): CategoryFolds {
  const [toggled, setToggled] = useState<readonly string[]>([]);
  const isHeldOpen = ({ commands }: CommandGroup) =>
    query !== '' || commands.some(({ id }) => id === chosenId);
  return {
    isCollapsed: (group) =>
      !isHeldOpen(group) &&
      isCategoryCollapsed(
        group.commands.length,
        toggled.includes(group.key),
        withExemptions ? group.key : '',
      ),
    toggle(group) {
      if (isHeldOpen(group)) return;
      const { key } = group;
      setToggled((keys) => (keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key]));
    },
  };
}
