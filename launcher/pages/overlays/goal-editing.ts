import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type {
  LikeGoalDefaultConfig,
  LikeGoalEvent,
  LikeGoalGameConfig,
  LikeGoalRule,
  LikeGoalState,
} from '#shared/stream-overlays/goal.ts';
import { likeGoalStateOf, likeGoalStepSize, seedLikeGoalTrack } from '#shared/stream-overlays/goal-ladder.ts';

/** Whose goal is being edited: a game's id, or null for all games without their own. */
export type GoalTarget = string | null;

export const OTHER_GAMES = null;

export interface GoalStripEntry<Game = CatalogGame> {
  gameId: string;
  /** Absent once the game has left the library. */
  game: Game | undefined;
  live: boolean;
  own: boolean;
}

/** The live game first, then those with a goal of their own: in library order, removed ones last. */
export function goalStripGames<Game extends { id: string }>(
  overlay: { games: readonly { gameId: string }[] },
  library: readonly Game[],
  liveGameId: string | null,
): GoalStripEntry<Game>[] {
  const own = overlay.games.map(({ gameId }) => gameId);
  const inLibrary = library.map(({ id }) => id).filter((id) => own.includes(id));
  return [...new Set([...(liveGameId ? [liveGameId] : []), ...inLibrary, ...own])].map((gameId) => ({
    gameId,
    game: library.find(({ id }) => id === gameId),
    live: gameId === liveGameId,
    own: own.includes(gameId),
  }));
}

export const gamesWithoutGoal = <Game extends { id: string }>(
  overlay: { games: readonly { gameId: string }[] },
  library: readonly Game[],
  liveGameId: string | null,
): Game[] =>
  library.filter(({ id }) => id !== liveGameId && !overlay.games.some(({ gameId }) => gameId === id));

export const newGameConfig = (defaults: LikeGoalDefaultConfig): LikeGoalGameConfig => ({
  ...defaults,
  event: null,
});

/** The count that a preview shows between streams. */
export const sampleRoomTotal = ({ goal }: LikeGoalRule): number => Math.max(1, Math.round(0.62 * goal));

export const previewState = (rule: LikeGoalRule, label: string, count: number): LikeGoalState =>
  likeGoalStateOf(rule, seedLikeGoalTrack(rule, count), label, true);

export function nextGoalAfter(rule: LikeGoalRule, state: LikeGoalState): number | null {
  if (state.reached || rule.onComplete === 'stop') return null;
  const next = state.goal + likeGoalStepSize(rule, seedLikeGoalTrack(rule, state.current).index + 1);
  return Number.isFinite(next) ? next : null;
}

const GOAL_STEPS = [
  { below: 20, step: 1 },
  { below: 100, step: 5 },
  { below: 1000, step: 50 },
  { below: 10_000, step: 500 },
  { below: 100_000, step: 1000 },
];

/** What the minus and plus buttons change a goal by. */
export const goalStep = (goal: number): number =>
  GOAL_STEPS.find(({ below }) => goal < below)?.step ?? 10_000;

/** The label of a quick pick, such as "1.5K". */
export function shortCount(count: number): string {
  if (count >= 1_000_000) return `${Math.round(count / 100_000) / 10}M`;
  return count >= 1000 ? `${Math.round(count / 100) / 10}K` : String(count);
}

export const isSensitiveCommand = ({ streamerSensitive, category }: GameCommand): boolean =>
  streamerSensitive === true || /reset/i.test(category ?? '');

export const commandFieldNames = (command: GameCommand): string[] =>
  commandFields(command)
    .map(({ label, name }) => label ?? name)
    .filter(Boolean);

/** By id, else by code: a catalogue that was rebuilt has new ids. */
export const commandOfEvent = (
  commands: readonly GameCommand[],
  event: LikeGoalEvent,
): GameCommand | undefined =>
  commands.find(({ id }) => id === event.commandId) ??
  commands.find(({ code }) => code === event.commandCode);
