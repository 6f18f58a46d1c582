import { clamp01 } from '#shared/lucky/plan/math.ts';
import type { MuteWheelLiveFrame, MuteWheelResult, MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';

// All times are readings of the page's monotonic clock.

export const MUTE_ANCHOR_TOLERANCE_MS = 600;
export const MUTE_WHEEL_UNMUTED_HOLD_MS = 2300;
/** The engine repeats its frame every 10 s, so after this long the application is gone. */
export const STALE_FRAME_MS = 30_000;

/** A frame's relative times, pinned to the local clock. */
export interface Anchors {
  spin: { record: MuteWheelSpin; startAt: number } | null;
  /** Outlives its frames, so that the result can be revealed on it. */
  lastSpin: MuteWheelSpin | null;
  mute: { endAt: number; totalMs: number } | null;
  result: MuteWheelResult | null;
  staleAt: number;
}

export const EMPTY_ANCHORS: Anchors = { spin: null, lastSpin: null, mute: null, result: null, staleAt: 0 };

function anchorMute(before: Anchors['mute'], { remainingMs, totalMs }: MuteCountdown, receivedAt: number) {
  const endAt = receivedAt + remainingMs;
  const isSame = before?.totalMs === totalMs && Math.abs(before.endAt - endAt) <= MUTE_ANCHOR_TOLERANCE_MS;
  return isSame ? before : { endAt, totalMs };
}

/** A repeated spin or countdown keeps its anchor, so that network jitter doesn't make the picture jump. */
export function anchorFrame(before: Anchors, frame: MuteWheelLiveFrame | null, receivedAt: number): Anchors {
  if (!frame) return { ...EMPTY_ANCHORS, lastSpin: before.lastSpin };
  const { spin, mute, result } = frame;
  const isRepeat = spin?.id === before.spin?.record.id;
  return {
    spin: spin && (isRepeat ? before.spin : { record: spin, startAt: receivedAt - spin.elapsedMs }),
    lastSpin: spin ?? before.lastSpin,
    mute: mute && anchorMute(before.mute, mute, receivedAt),
    result,
    staleAt: receivedAt + STALE_FRAME_MS,
  };
}

export type StagePhase = 'spin' | 'reveal' | 'timer' | 'unmuted' | 'hidden';

export interface SpinMoment {
  spin: MuteWheelSpin;
  progress: number;
  landed: boolean;
}

export interface StageView {
  phase: StagePhase;
  /** Also outside "spin" and "reveal": the last spin stays drawn while it fades out. */
  shown: SpinMoment | null;
  countdown: MuteCountdown | null;
  /** When the "unmuted" notice ends; Infinity while it waits for a spin or a result to go. */
  holdUntil: number | null;
}

export const EMPTY_VIEW: StageView = { phase: 'hidden', shown: null, countdown: null, holdUntil: null };

export const showsSpin = (phase: StagePhase): boolean => phase === 'spin' || phase === 'reveal';

export const muteSpinEase = (raw: number): number => 1 - (1 - clamp01(raw)) ** 4;
/** The share of the time after which a spin has come this far. */
export const muteSpinElapsed = (progress: number): number => 1 - (1 - clamp01(progress)) ** 0.25;

const landedOn = (spin: MuteWheelSpin): SpinMoment => ({ spin, progress: 1, landed: true });

function activeSpin({ spin, lastSpin, result }: Anchors, now: number, reducedMotion: boolean) {
  if (!spin) return lastSpin && lastSpin.id === result?.id ? landedOn(lastSpin) : null;
  const raw = (now - spin.startAt) / Math.max(1, spin.record.durationMs);
  if (raw >= 1) return landedOn(spin.record);
  return { spin: spin.record, progress: reducedMotion ? 0 : muteSpinEase(raw), landed: false };
}

function countdownAt({ mute }: Anchors, now: number): MuteCountdown | null {
  if (!mute || mute.endAt <= now) return null;
  const remainingMs = mute.endAt - now;
  return { remainingMs, totalMs: Math.max(mute.totalMs, remainingMs) };
}

/** The hold begins when a countdown has ended and nothing else is on screen. */
function holdAfter(before: StageView, isBusy: boolean, now: number): number | null {
  const until = before.countdown ? Infinity : before.holdUntil;
  if (until === null || until <= now) return null;
  if (isBusy) return Infinity;
  return Math.min(until, now + MUTE_WHEEL_UNMUTED_HOLD_MS);
}

/** What the stage shows at `now`, given what it showed before. */
export function nextView(before: StageView, anchors: Anchors, now: number, reducedMotion = false): StageView {
  const isFresh = now < anchors.staleAt;
  const active = isFresh ? activeSpin(anchors, now, reducedMotion) : null;
  const isFullUnmute = isFresh && anchors.result?.action === 'unmute';
  const countdown = countdownAt(anchors, now);
  const holdUntil = countdown ? null : holdAfter(before, active !== null || isFullUnmute, now);

  let phase: StagePhase = 'hidden';
  if (active) phase = active.landed ? 'reveal' : 'spin';
  else if (countdown) phase = 'timer';
  else if (isFullUnmute || holdUntil !== null) phase = 'unmuted';

  return { phase, shown: active ?? (anchors.lastSpin && landedOn(anchors.lastSpin)), countdown, holdUntil };
}
