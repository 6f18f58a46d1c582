/*
 * Ends a play exactly once, by whichever comes first: the timer for its full length, the end of an
 * early fade, or that fade's backup timer. All three go through `finish`, whose ref drops later
 * calls.
 */
import type { RefObject } from 'react';
import { useEffect, useEffectEvent, useRef } from 'react';
import { LUCKY_EASING, LUCKY_TIMING } from '#shared/lucky/plan/timing.ts';
import { luckyElapsedMs } from './clock.ts';

/** A hidden page finishes no animation. */
const LUCKY_PREEMPT_BACKUP_MS = 100;

export interface LuckyLife {
  startedAtMs: number;
  preempted: boolean;
  onDone: () => void;
}

/** Calls `onDone` once: at the end of the play, or when the root of a preempted one has faded. */
export function useLuckyLifecycle(
  rootRef: RefObject<HTMLElement | null>,
  durationMs: number,
  { startedAtMs, preempted, onDone }: LuckyLife,
): void {
  const isDone = useRef(false);
  // As an effect event it calls the latest `onDone` without being a dependency, so a host that
  // passes a new closure on each render doesn't restart the timer or the fade.
  const finish = useEffectEvent(() => {
    if (isDone.current) return;
    isDone.current = true;
    onDone();
  });

  useEffect(() => {
    const timer = setTimeout(() => finish(), durationMs - luckyElapsedMs(startedAtMs));
    return () => clearTimeout(timer);
  }, [durationMs, startedAtMs]);

  useEffect(() => {
    const root = rootRef.current;
    if (!preempted || !root || isDone.current) return;
    // Starts the fade from the opacity now on screen, so a root still fading in doesn't jump to
    // full.
    const opacity = Number(getComputedStyle(root).opacity);
    const remainingMs = Math.max(0, durationMs - luckyElapsedMs(startedAtMs));
    const duration = opacity > 0 ? Math.min(LUCKY_TIMING.exitMs, remainingMs) : 0;
    const fade = root.animate(
      { opacity: [opacity, 0] },
      { duration, easing: LUCKY_EASING.fade, fill: 'forwards' },
    );
    fade.onfinish = () => finish();
    const backup = setTimeout(() => finish(), duration + LUCKY_PREEMPT_BACKUP_MS);
    return () => {
      clearTimeout(backup);
      fade.cancel();
    };
  }, [rootRef, preempted, durationMs, startedAtMs]);
}
