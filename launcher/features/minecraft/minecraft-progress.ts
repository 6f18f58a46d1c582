import { useEffect, useRef, useState } from 'react';
import { formatNumber } from '#launcher/kit/format.ts';
import { getLocale } from '#launcher/kit/text.ts';
import type { McSetupProgress, McSetupStep, McSetupStepKey } from '#shared/minecraft/server.ts';

export const MB = 1024 * 1024;

/** Whole megabytes from 10 up, one decimal below, and at least 0.1. */
export function toMb(bytes: number): string {
  const size = bytes / MB;
  return size >= 10
    ? String(Math.round(size))
    : formatNumber(getLocale(), Math.max(0.1, Math.round(size * 10) / 10));
}

function partDone({ state, bytesDone = 0, bytesTotal }: McSetupStep): number {
  if (state === 'done' || state === 'skipped') return 1;
  return state === 'active' && bytesTotal ? Math.min(1, bytesDone / bytesTotal) : 0;
}

export function setupPercent({ steps }: Pick<McSetupProgress, 'steps'>): number {
  const done = steps.reduce((sum, step) => sum + partDone(step), 0);
  return steps.length ? Math.round((done / steps.length) * 100) : 0;
}

export interface SpeedSample {
  bytes: number;
  at: number;
  /** Bytes per second, smoothed. */
  speed: number;
}

export function nextSpeed(previous: SpeedSample | undefined, bytes: number, at: number): SpeedSample {
  // Fewer bytes than before: the download restarted.
  if (!previous || bytes < previous.bytes) return { bytes, at, speed: 0 };
  const seconds = (at - previous.at) / 1000;
  if (seconds <= 0) return { ...previous, bytes };
  const present = (bytes - previous.bytes) / seconds;
  return { bytes, at, speed: previous.speed > 0 ? 0.6 * previous.speed + 0.4 * present : present };
}

export type StepSpeeds = ReadonlyMap<McSetupStepKey, number>;

/** The download speed of each step that is downloading. */
export function useStepSpeeds(progress: McSetupProgress | null | undefined, now = Date.now): StepSpeeds {
  const samples = useRef<ReadonlyMap<McSetupStepKey, SpeedSample>>(new Map());
  const [speeds, setSpeeds] = useState<StepSpeeds>(new Map());
  const clock = useRef(now);
  useEffect(() => {
    const at = clock.current();
    const next = new Map<McSetupStepKey, SpeedSample>();
    for (const { key, state, bytesDone } of progress?.steps ?? []) {
      if (state === 'active' && bytesDone !== undefined)
        next.set(key, nextSpeed(samples.current.get(key), bytesDone, at));
    }
    samples.current = next;
    setSpeeds(new Map([...next].flatMap(([key, { speed }]) => (speed > 0 ? [[key, speed]] : []))));
  }, [progress]);
  return speeds;
}

/** Null while there is no estimate. */
export function secondsLeft(progress: McSetupProgress | null | undefined, speeds: StepSpeeds): number | null {
  const speed = [...speeds.values()].reduce((sum, each) => sum + each, 0);
  const remaining = (progress?.steps ?? []).reduce((sum, { state, bytesDone = 0, bytesTotal }) => {
    const counts = (state === 'active' || state === 'waiting') && bytesTotal;
    return counts ? sum + bytesTotal - bytesDone : sum;
  }, 0);
  return speed > 0 && remaining > 0 ? Math.ceil(remaining / speed) : null;
}
