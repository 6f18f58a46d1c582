/*
 * Holds the state behind a game's command list and runs a test of one command on request. Enabled
 * commands are filtered and grouped by category, and a list with a large group is released in two
 * steps: heads first, then the tails in a transition. Typed values collect in a ref by command id;
 * a test reads them there, fills in defaults, sends the command through `tryCommand` and shows a
 * loading state, then the result. A new game id resets the categories and tails, but not the
 * expanded commands or typed values.
 */
import { startTransition, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { CommandResult, SendGameCommand } from './try-command.ts';
import { tryCommand } from './try-command.ts';
import type { TestState } from './use-test-states.ts';
import { useTestStates } from './use-test-states.ts';

/** How many commands of a category are in the first render. */
export const PROGRESSIVE_HEAD = 40;

export type CommandTest = TestState<CommandResult>;

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
  commands: readonly GameCommand[];
  sendGameCommand: SendGameCommand;
}

/** The typed values, with defaults for the untouched fields. */
function testValues(command: GameCommand, typed: CommandValues): Record<string, string> | undefined {
  // A command without fields yields `undefined`, while one whose fields are all blank yields `{}`.
  const fields = commandFields(command);
  if (!fields.length) return undefined;
  return Object.fromEntries(
    fields.flatMap(({ name, defaultValue }) => {
      // `Object.hasOwn` lets a field that was cleared stay empty instead of falling back to its
      // default. With a default of '5', an untouched field gives '5', a typed '7' gives '7', and a
      // cleared one is left out of the result.
      const value = (Object.hasOwn(typed, name) ? typed[name] : defaultValue) ?? '';
      return value === '' ? [] : [[name, String(value)]];
    }),
  );
}

/** Groups in order of first appearance; uncategorised commands come last. */
function byCategory(commands: readonly GameCommand[]): [string, GameCommand[]][] {
  const groups = new Map<string, GameCommand[]>();
  for (const command of commands) {
    const key = command.category ?? '';
    groups.set(key, [...(groups.get(key) ?? []), command]);
  }
  // Two named groups compare as 0, so the stable sort keeps their order of insertion. Against a
  // named group, '' gives 1 - 0 = 1 and moves behind it.
  return [...groups].sort(([a], [b]) => Number(a === '') - Number(b === ''));
}

/**
 * Returns a new set, because React skips the render when it gets the same object back. `delete`
 * reports whether the key was there, which decides between removing and adding.
 */
const flipped = (set: ReadonlySet<string>, key: string): ReadonlySet<string> => {
  const next = new Set(set);
  if (!next.delete(key)) next.add(key);
  return next;
};

const NONE: ReadonlySet<string> = new Set();

/** State and actions of the command list. */
export function useCommandTester({ game, liveGame, commands, sendGameCommand }: Options) {
  const [toggledCategories, setToggledCategories] = useState(NONE);
  const [expandedCommands, setExpandedCommands] = useState(NONE);
  const [testStates, showTest] = useTestStates<CommandResult>();
  /** Categories of which only the first commands are rendered so far. */
  const [deferredTails, setDeferredTails] = useState<ReadonlySet<string> | 'all'>('all');
  /** A ref, so that typing doesn't render the list again. */
  const commandFieldValuesRef = useRef(new Map<string, CommandValues>());

  const enabledCommands = useMemo(() => commands.filter(({ enabled }) => enabled), [commands]);
  const entries = useMemo(() => byCategory(enabledCommands), [enabledCommands]);
  const hasBigCategory = entries.some(([, group]) => group.length > PROGRESSIVE_HEAD);

  // biome-ignore lint/correctness/useExhaustiveDependencies: resets when the game changes.
  useEffect(() => {
    // On a change of game this makes the tails 'all' again, and the render that follows lets the
    // next effect release them.
    setToggledCategories(NONE);
    setDeferredTails('all');
  }, [game.id]);
  useEffect(() => {
    // The first render commits with the tails held back, then this releases them at low priority.
    // The size check ends the cycle: once the set is empty there is nothing left to release. With
    // no category above 40 commands, the value stays as it is.
    if (hasBigCategory && (deferredTails === 'all' || deferredTails.size))
      startTransition(() => setDeferredTails(NONE));
  }, [hasBigCategory, deferredTails]);

  return {
    commands,
    enabledCommands,
    entries,
    categoryCount: entries.filter(([key]) => key !== '').length,
    toggledCategories,
    deferredTails,
    expandedCommands,
    testStates,
    commandFieldValuesRef,
    toggleCategory: useCallback((key: string, isOpening: boolean) => {
      setToggledCategories((present) => flipped(present, key));
      // 'all' already covers the key. Otherwise the opened category is held back for one render,
      // and the effect above releases it if the list has a big category.
      if (isOpening) setDeferredTails((held) => (held === 'all' ? held : new Set([...held, key])));
    }, []),
    handleToggleExpandedCommand: useCallback(
      (commandId: string) => setExpandedCommands((present) => flipped(present, commandId)),
      [],
    ),
    handleCommandFieldChange: useCallback((commandId: string, field: string, value: string) => {
      const values = commandFieldValuesRef.current;
      values.set(commandId, { ...values.get(commandId), [field]: value });
    }, []),
    handleTest: useStableCallback(async (command: GameCommand) => {
      // Both calls use the same id, so the result replaces the loading entry.
      showTest(command.id, { loading: true, result: null });
      const params = testValues(command, commandFieldValuesRef.current.get(command.id) ?? {});
      const result = await tryCommand(sendGameCommand, liveGame, command, params);
      showTest(command.id, { loading: false, result });
    }),
  };
}
