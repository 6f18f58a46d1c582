import { scheduleBothPushes } from './queue-state.ts';
import type { Lucky, LuckyStageSlot } from './state.ts';

/** The shortest watchdog outlasts the time-out of a play's post, or two plays would share the stage. */
const LUCKY_WATCHDOG = { minMs: 10_000, slackMs: 5000 };

/** Starts the next play, never inside the caller: the live session calls in the middle of its own updates. */
export function kick(lucky: Lucky): void {
  if (!lucky.stage) lucky.startTimer.ensure(0, lucky.startNext);
}

/** Frees the stage if that play still holds it. Its fires stay scheduled. */
export function release(lucky: Lucky, playId: string): void {
  const { stage } = lucky;
  if (stage?.playId !== playId) return;
  stage.watchdog.cancel();
  stage.releaseTimer.cancel();
  lucky.stage = null;
  scheduleBothPushes(lucky);
  kick(lucky);
}

/** Frees a stage that is still held well after the `spanMs` that its play should take. */
export function armWatchdog(
  lucky: Lucky,
  { playId, item, startedAt, watchdog }: LuckyStageSlot,
  spanMs: number,
): void {
  const { clock, log } = lucky.host;
  const elapsed = Math.max(0, clock.now() - startedAt);
  watchdog.arm(Math.max(spanMs, LUCKY_WATCHDOG.minMs) + LUCKY_WATCHDOG.slackMs - elapsed, () => {
    log('warn', 'Vizar: stage watchdog released a play', { kind: item.kind, playId });
    release(lucky, playId);
  });
}
