import type { GameCommand } from '../games/catalogue.ts';
import { luckyPickWeight } from './pick.ts';
import type { LuckyCommandEntry, LuckyEntry } from './records.ts';

/** Games without commands: only challenges can win there. */
export const LUCKY_UNSUPPORTED_ENGINES: readonly string[] = ['keyboard'];

export const isLuckyEngineSupported = (engine: string | null | undefined): boolean =>
  !LUCKY_UNSUPPORTED_ENGINES.includes(engine ?? '');

export const LUCKY_STREAMER_SENSITIVE_CATEGORIES: readonly string[] = [
  'Game Resets',
  'Reset',
  'Full Reset Events',
];

export const isLuckySensitiveCategory = (category: string | null | undefined): boolean =>
  LUCKY_STREAMER_SENSITIVE_CATEGORIES.includes(category?.trim() ?? '');

/** A harsh command can wipe a run: it rests after a win, and never fires without its animation. */
export const isLuckyCommandSensitive = ({ streamerSensitive, category }: GameCommand): boolean =>
  streamerSensitive === true || isLuckySensitiveCategory(category);

type CommandIndex = ReadonlyMap<string, GameCommand>;

export interface LuckyCatalog {
  gameId: string;
  engine: string | null;
  byId: CommandIndex;
  /** The first command of each code. */
  byCode: CommandIndex;
}

export const luckyCatalog = (
  gameId: string,
  engine: string | null,
  commands: readonly GameCommand[],
): LuckyCatalog => ({
  gameId,
  engine,
  byId: new Map(commands.map((command) => [command.id, command])),
  byCode: new Map(commands.toReversed().map((command) => [command.code, command])),
});

/** Ids differ between catalogues and codes don't, so the code is the fallback. */
export function resolveLuckyCommand(
  { commandId, commandCode }: Pick<LuckyCommandEntry, 'commandId' | 'commandCode'>,
  byId: CommandIndex,
  byCode: CommandIndex,
): GameCommand | null {
  const command = byId.get(commandId) ?? byCode.get(commandCode);
  return command && command.enabled !== false ? command : null;
}

/** An entry that can be picked. A challenge has no command. */
export interface LuckyCandidate {
  id: string;
  weight: number;
  entry: LuckyEntry;
  command: GameCommand | null;
}

interface Rules {
  resolveCommand(entry: LuckyCommandEntry): GameCommand | null;
  isCoolingDown?(entry: LuckyEntry): boolean;
  allowCommand?(command: GameCommand, entry: LuckyCommandEntry): boolean;
  includeChallenges?: boolean;
}

export const eligibleEntries = (
  entries: readonly LuckyEntry[],
  { resolveCommand, isCoolingDown, allowCommand = () => true, includeChallenges = true }: Rules,
): LuckyCandidate[] =>
  entries.flatMap((entry): LuckyCandidate[] => {
    const candidate = { id: entry.id, weight: luckyPickWeight(entry.weight), entry };
    if (!entry.enabled || candidate.weight === 0 || isCoolingDown?.(entry)) return [];
    if (entry.type === 'challenge') return includeChallenges ? [{ ...candidate, command: null }] : [];
    const command = resolveCommand(entry);
    return command && allowCommand(command, entry) ? [{ ...candidate, command }] : [];
  });
