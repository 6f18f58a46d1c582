/*
 * Holds what a list of a game's commands needs: the enabled ones grouped by category, which
 * categories and commands were flipped, how much is drawn so far, and the outcome of each test. A
 * test starts in handleTest, which marks the command as loading, lets send build the request from
 * the typed values and the field defaults, then keeps the result in testStates until a timer
 * removes it. Typed values and timers live in refs and are keyed by command id, like the test
 * states, so tests of different commands don't disturb each other.
 */
import { startTransition, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { CatalogGame, GameCommand } from '#shared/catalogue.ts';
import type { GameCommandOutcome, GameCommandRequest } from '#shared/channels/games.ts';
import type { CommandValues } from '../../data/command-params.ts';
import { commandFields } from '../../data/command-params.ts';
import { useT } from '../../kit/text.ts';
import { useSteady } from '../events/use-steady.ts';

/** How many commands of a category are drawn with the first picture. */
export const PROGRESSIVE_HEAD = 40;
/**
 * Counted from the arrival of the outcome, not from the click, so a slow command's result stays as
 * long as a quick one's.
 */
const SHOWN_MS = 3000;

/**
 * A command without an entry has nothing to show. While loading is true the result is null;
 * afterwards it holds the outcome.
 */
export interface CommandTest {
  loading: boolean;
  result: { ok: boolean; message: string } | null;
}

export type SendGameCommand = (request: GameCommandRequest) => Promise<GameCommandOutcome>;

/**
 * The request takes its engine and id from liveGame; game only tells when the page has moved to
 * another game.
 */
interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
  commands: readonly GameCommand[];
  sendGameCommand: SendGameCommand;
}

/** What a test sends: the typed values, and the defaults of the fields that were left alone. */
function testValues(command: GameCommand, typed: CommandValues): Record<string, string> | undefined {
  const fields = commandFields(command);
  if (!fields.length) return undefined;
  return Object.fromEntries(
    fields.flatMap(({ name, defaultValue }) => {
      // A field that was typed in and then emptied counts as typed, so its default doesn't come
      // back. With a default of "5", an untouched field sends "5", while one cleared to "" is left
      // out of the request.
      const value = (Object.hasOwn(typed, name) ? typed[name] : defaultValue) ?? '';
      return value === '' ? [] : [[name, String(value)]];
    }),
  );
}

/** By category, in the order in which they come; what has none comes last. */
function byCategory(commands: readonly GameCommand[]): [string, GameCommand[]][] {
  const groups = new Map<string, GameCommand[]>();
  for (const command of commands) {
    const key = command.category ?? '';
    groups.set(key, [...(groups.get(key) ?? []), command]);
  }
  // Named categories compare as 0 and the sort is stable, so they keep the order of their first
  // command: the keys "b", "", "a" become "b", "a", "".
  return [...groups].sort(([a], [b]) => Number(a === '') - Number(b === ''));
}

const flipped = (set: ReadonlySet<string>, key: string): ReadonlySet<string> => {
  const next = new Set(set);
  // delete returns false when the key was absent, so one call both tests and removes. The work is
  // done on a copy because React sees a change only in a new set.
  if (!next.delete(key)) next.add(key);
  return next;
};

const NONE: ReadonlySet<string> = new Set();

/** The game's own commands, each to be tried in the running game. */
export function useCommandTester({ game, liveGame, commands, sendGameCommand }: Options) {
  const t = useT();
  const [toggledCategories, setToggledCategories] = useState(NONE);
  const [expandedCommands, setExpandedCommands] = useState(NONE);
  const [testStates, setTestStates] = useState<ReadonlyMap<string, CommandTest>>(new Map());
  /** Categories of which only the first commands are drawn as yet. */
  const [deferredTails, setDeferredTails] = useState<ReadonlySet<string> | 'all'>('all');
  /** Typing draws nothing again. */
  const commandFieldValuesRef = useRef(new Map<string, CommandValues>());
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>());

  const enabledCommands = useMemo(() => commands.filter(({ enabled }) => enabled), [commands]);
  const entries = useMemo(() => byCategory(enabledCommands), [enabledCommands]);
  const hasBigCategory = entries.some(([, group]) => group.length > PROGRESSIVE_HEAD);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another game is the occasion.
  useEffect(() => {
    setToggledCategories(NONE);
    setDeferredTails('all');
  }, [game.id]);
  useEffect(() => {
    // The first render can stay short, and the tails follow at low priority. The empty set ends
    // the cycle until a category is opened again. A group of 41 commands starts this, one of 40
    // doesn't.
    if (hasBigCategory && (deferredTails === 'all' || deferredTails.size))
      startTransition(() => setDeferredTails(NONE));
  }, [hasBigCategory, deferredTails]);
  useEffect(() => {
    // The map itself is kept, not a copy, so timers added after mounting are cleared too.
    const running = timers.current;
    return () => {
      for (const timer of running.values()) clearTimeout(timer);
    };
  }, []);

  const showTest = (commandId: string, test: CommandTest | null) =>
    setTestStates((present) => {
      const next = new Map(present);
      if (test) next.set(commandId, test);
      else next.delete(commandId);
      return next;
    });

  // Failures come back as a result instead of being thrown, so handleTest always gets to replace
  // the loading state.
  async function send(command: GameCommand): Promise<CommandTest['result']> {
    const failed = t('Command failed');
    try {
      const outcome = await sendGameCommand({
        engine: liveGame.engine ?? undefined,
        gameId: liveGame.id,
        command: command.code,
        params: testValues(command, commandFieldValuesRef.current.get(command.id) ?? {}),
        webhookUrl: command.webhookUrl,
      });
      // Only an explicit false is a refusal; an outcome that leaves success undefined counts as
      // sent.
      const isRefused = outcome.success === false;
      return { ok: !isRefused, message: isRefused ? outcome.message || failed : t('Sent') };
    } catch (error) {
      return { ok: false, message: error instanceof Error ? error.message : failed };
    }
  }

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
      // While "all" is held, this category's tail is already deferred, and a set of single keys
      // would wrongly release the others.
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
    handleTest: useSteady(async (command: GameCommand) => {
      // A timer left from the previous result would otherwise remove the new loading state.
      clearTimeout(timers.current.get(command.id));
      showTest(command.id, { loading: true, result: null });
      const result = await send(command);
      showTest(command.id, { loading: false, result });
      // Two tests of the same command may overlap. One that ended during the wait has set its own
      // timer, which would cut this result short.
      clearTimeout(timers.current.get(command.id));
      const timer = setTimeout(() => showTest(command.id, null), SHOWN_MS);
      timers.current.set(command.id, timer);
    }),
  };
}
