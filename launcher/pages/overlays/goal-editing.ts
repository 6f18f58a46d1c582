import { commandFields } from '#launcher/data/command-params.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type {
  LikeGoalDefaultConfig,
  LikeGoalGameConfig,
  LikeGoalRule,
  LikeGoalState,
} from '#shared/stream-overlays/goal.ts';
import { likeGoalStateOf, likeGoalStepSize, seedLikeGoalTrack } from '#shared/stream-overlays/goal-ladder.ts';

/** Whose goal is being edited: one game's, or the default of all games without their own. */
export type GoalTarget = { kind: 'other' } | { kind: 'game'; gameId: string };

export const OTHER_GAMES: GoalTarget = { kind: 'other' };

const gameIdOf = (target: GoalTarget) => (target.kind === 'game' ? target.gameId : null);

export const sameTarget = (a: GoalTarget, b: GoalTarget): boolean => gameIdOf(a) === gameIdOf(b);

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
