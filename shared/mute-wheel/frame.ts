/*
 * Reads a posted picture of the wheel into a bounded frame, and moves such a frame forward in
 * time. The envelope is strict: without version 1 and a usable number there is no frame at all.
 * Spin, result and countdown are parsed separately, and one that can't be used becomes null while
 * the others stay. Times are durations rather than clock readings, so a frame can be aged by
 * adding and subtracting.
 */
import { isRecord, recordOrEmpty } from '../is-record.ts';
import { oneOf } from '../stream-overlays/clean.ts';
import { cutUnits } from '../text.ts';
import type { MuteWheelAction, MuteWheelPlay } from './config.ts';
import { MUTE_WHEEL_ACTIONS } from './config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS, MAX_FRAME_SEGMENTS } from './limits.ts';
import type { MuteCountdown, MuteWheelStageSegment } from './spin.ts';
import { FALLBACK_SEGMENT_COLOR } from './spin.ts';
import type { MuteWheelStyle } from './style.ts';
import { finiteOr, firstRecords, normalizeMuteWheelHex, numberIn, text, trimmedOrNull } from './values.ts';

export type MuteWheelSpin = {
  id: string;
  action: Exclude<MuteWheelAction, 'unmute'>;
  segments: MuteWheelStageSegment[];
  /**
   * An index into `segments`, kept within the list by the parser.
   */
  winner: number;
  seed: number;
  durationMs: number;
  elapsedMs: number;
  viewer: string | null;
};

export type MuteWheelResult = {
  id: string;
  action: MuteWheelAction;
  seconds: number;
  label: string;
  ageMs: number;
};

/** One whole picture of the wheel. */
export type MuteWheelLiveFrame = {
  v: 1;
  seq: number;
  spin: MuteWheelSpin | null;
  result: MuteWheelResult | null;
  mute: MuteCountdown | null;
  queued: number;
  sound: MuteWheelPlay['sound'];
};

export type MuteWheelFrameAnswer = { accepted: boolean; reason?: string };

/** What the wheel's stream page is told. The frame was posted `ageMs` ago. */
export type MuteWheelPageEvent = { style: MuteWheelStyle; frame: MuteWheelLiveFrame | null; ageMs: number };

const MAX_SECONDS = LIMITS.maxMuteSeconds.max;
/**
 * There is no default here, so a value that isn't a number becomes 0.
 */
const upTo = (value: unknown, max: number): number => numberIn(value, { min: 0, max });
const idOf = (value: unknown): string => (typeof value === 'string' ? cutUnits(value, LIMITS.id) : '');

/**
 * Spins that are merely queued don't count as something to show.
 */
export const showsSomething = (frame: MuteWheelLiveFrame | null): frame is MuteWheelLiveFrame =>
  Boolean(frame && (frame.spin || frame.result || frame.mute));

/** The same picture, so much later. */
export function agedFrame(frame: MuteWheelLiveFrame, ms: number): MuteWheelLiveFrame {
  // Spin and result grow older without a limit, while a countdown ends. With 5000 ms left, 2000
  // later it has 3000, and 5000 later it is null rather than zero.
  const { spin, result, mute } = frame;
  return {
    ...frame,
    spin: spin && { ...spin, elapsedMs: spin.elapsedMs + ms },
    result: result && { ...result, ageMs: result.ageMs + ms },
    mute: mute && mute.remainingMs > ms ? { ...mute, remainingMs: mute.remainingMs - ms } : null,
  };
}

function parseSpin(spin: Record<string, unknown>): MuteWheelSpin | null {
  const id = idOf(spin.id);
  const segments = firstRecords(spin.segments, MAX_FRAME_SEGMENTS).map((segment) => ({
    label: text(segment.label, LIMITS.segmentLabel),
    seconds: numberIn(segment.seconds, LIMITS.segmentSeconds),
    weight: numberIn(segment.weight, LIMITS.weight),
    color: normalizeMuteWheelHex(segment.color) ?? FALLBACK_SEGMENT_COLOR,
  }));
  // A missing spin arrives here as an empty record, so it has no id and ends as null, too.
  if (!id || !segments.length) return null;
  // A winner of 99 among 2 segments becomes 1. The duration may be as short as 500 ms, below the
  // 3000 of the settings, but a missing one still takes their default of 5000.
  return {
    id,
    action: spin.action === 'demute' ? 'demute' : 'mute',
    segments,
    winner: Math.floor(upTo(spin.winner, segments.length - 1)),
    seed: Math.floor(numberIn(spin.seed, { min: 0, max: 2 ** 31 - 1, default: 1 })),
    durationMs: numberIn(spin.durationMs, { ...LIMITS.spinMs, min: 500 }),
    elapsedMs: upTo(spin.elapsedMs, 60_000),
    viewer: trimmedOrNull(spin.viewer, 40),
  };
}

function parseResult(result: Record<string, unknown>): MuteWheelResult | null {
  const id = idOf(result.id);
  if (!id) return null;
  return {
    id,
    action: oneOf(MUTE_WHEEL_ACTIONS, result.action, 'mute'),
    seconds: upTo(result.seconds, MAX_SECONDS),
    label: text(result.label, LIMITS.segmentLabel),
    ageMs: upTo(result.ageMs, 600_000),
  };
}

function parseCountdown(mute: Record<string, unknown>): MuteCountdown | null {
  const max = MAX_SECONDS * 1000;
  const remainingMs = upTo(mute.remainingMs, max);
  // The total is never less than what remains: 5 ms left of 1 becomes 5 of 5. A missing total
  // equals the remainder.
  return remainingMs > 0 ? { remainingMs, totalMs: numberIn(mute.totalMs, { min: remainingMs, max }) } : null;
}

export function parseMuteWheelLiveFrame(raw: unknown): MuteWheelLiveFrame | null {
  if (!isRecord(raw) || raw.v !== 1) return null;
  // Rounding down comes before the check, so -0.5 becomes -1 and is refused like a missing number,
  // while the text '7' passes as 7.
  const seq = Math.floor(finiteOr(raw.seq, -1));
  if (seq < 0) return null;
  // Sound is on only when the frame says so, whereas the settings have it on unless told
  // otherwise.
  const { enabled, volume } = recordOrEmpty(raw.sound);
  return {
    v: 1,
    seq,
    spin: parseSpin(recordOrEmpty(raw.spin)),
    result: parseResult(recordOrEmpty(raw.result)),
    mute: parseCountdown(recordOrEmpty(raw.mute)),
    queued: Math.floor(upTo(raw.queued, LIMITS.queueMax.max)),
    sound: { enabled: enabled === true, volume: numberIn(volume, LIMITS.volume) },
  };
}
