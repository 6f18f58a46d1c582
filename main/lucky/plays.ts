import { commandPace } from '#shared/games/engines.ts';
import type { LuckyCandidate, LuckyCatalog } from '#shared/lucky/eligibility.ts';
import { isLuckyCommandSensitive } from '#shared/lucky/eligibility.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import { entryLabel } from './candidates.ts';
import { reevaluate } from './holds.ts';
import { schedulePush } from './queue-state.ts';
import { release } from './stage.ts';
import type { DropReason, Lucky, LuckyActivePlay } from './state.ts';
import { Timer } from './timer.ts';

const LUCKY_SENSITIVE_COOLDOWN_MS = 10 * 60_000;

type Origin = Pick<LuckyActivePlay, 'playId' | 'item' | 'instant'>;

function fireModeFor({ item: { manual } }: Origin, entry: LuckyEntry): LuckyActivePlay['fireMode'] {
  if (entry.type !== 'command') return 'none';
  if (!manual) return 'live';
  return manual.mode === 'animation' || !manual.fireEvent ? 'none' : manual.mode;
}

const repetitionsFor = (entry: LuckyEntry, engine: string | null): number =>
  entry.type === 'command' && commandPace(engine).repeatsPrizes ? entry.recurrence : 1;

/** Registers a play's winner. A harsh entry that will really run begins its rest, a cooldown. */
export function openPlay(
  lucky: Lucky,
  origin: Origin,
  { gameId, engine }: LuckyCatalog,
  winner: LuckyCandidate,
): LuckyActivePlay {
  const { entry, command } = winner;
  const fireMode = fireModeFor(origin, entry);
  const isHarsh = fireMode === 'live' && command !== null && isLuckyCommandSensitive(command);
  const until = lucky.host.clock.now() + LUCKY_SENSITIVE_COOLDOWN_MS;
  const play: LuckyActivePlay = {
    ...origin,
    gameId,
    engine,
    fireMode,
    entry,
    command,
    label: entryLabel(winner),
    repetitions: fireMode === 'none' ? 0 : repetitionsFor(entry, engine),
    fired: 0,
    rest: isHarsh ? { gameId, entryId: entry.id, until } : null,
    logged: false,
    cancelled: false,
    timer: new Timer(lucky.host.clock),
  };
  if (play.rest) lucky.kinds[origin.item.kind].rests.add(play.rest);
  lucky.plays.add(play);
  return play;
}

/** Ends the rest of an entry whose command never ran, so that it can be picked again. */
function releaseUnfiredRest(lucky: Lucky, { rest, fired, item: { kind } }: LuckyActivePlay): void {
  if (!rest || fired > 0 || !lucky.kinds[kind].rests.delete(rest)) return;
  schedulePush(lucky, kind);
  reevaluate(lucky, kind);
}

function stopFires(lucky: Lucky, play: LuckyActivePlay): void {
  play.cancelled = true;
  play.timer.cancel();
  lucky.plays.delete(play);
  releaseUnfiredRest(lucky, play);
}

/** Everything has fired and is logged; at most its animation still runs. */
export const isComplete = ({ logged, fired, repetitions }: LuckyActivePlay): boolean =>
  logged && fired >= repetitions;

export const logSkipped = ({ host }: Lucky, { item, label }: LuckyActivePlay, reason?: DropReason): void =>
  host.eventLog(item.trigger, `${KIND_NAMES[item.kind]} → ${label} skipped${reason ? ` (${reason})` : ''}`);

/** Ends the fires, and leaves the animation on stage. */
export function dropRemaining(lucky: Lucky, play: LuckyActivePlay, reason: DropReason): void {
  if (play.cancelled) return;
  stopFires(lucky, play);
  if (isComplete(play)) return;
  const { item, playId } = play;
  lucky.host.log('info', 'Vizar: remaining repetitions dropped', { kind: item.kind, playId, reason });
  logSkipped(lucky, play, reason);
}

/** Ends the fires and frees the stage. The stream page is told, unless it never got the play. */
export function cancelPlay(lucky: Lucky, play: LuckyActivePlay, { isShown = true } = {}): void {
  stopFires(lucky, play);
  if (isShown && lucky.stage?.play === play) lucky.host.postCancel(play.item.kind, play.playId);
  release(lucky, play.playId);
}
