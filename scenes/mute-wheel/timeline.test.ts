/*
 * Replays frames against a simulated clock and checks what the stage would show. The helper `play`
 * pins each delivered frame with anchorFrame, then feeds nextView its own previous view every 100
 * ms, as the notice after a countdown depends on what was shown before. The cases compare the log
 * of phase changes, or the countdown and progress in the final view. No real timer is involved, so
 * a minute of stage time runs at once.
 */
import { expect, test } from 'vitest';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import type { MuteWheelLiveFrame, MuteWheelResult, MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import { sampleSpin } from './testing/sample-spin.ts';
import { anchorFrame, EMPTY_ANCHORS, EMPTY_VIEW, nextView } from './timeline.ts';

/**
 * Keys are milliseconds and must be multiples of 100, or `play` steps over them. Null delivers an
 * emptied page, `{}` a frame in which nothing happens, and a missing key delivers nothing.
 */
type Frames = Record<number, Partial<MuteWheelLiveFrame> | null>;

const { sound } = DEFAULT_MUTE_WHEEL_CONFIG.play;
const spin = (fields: Partial<MuteWheelSpin> = {}) => sampleSpin(6, fields);
const result = (id: string, action: MuteWheelResult['action'] = 'mute') => ({
  id,
  action,
  seconds: 45,
  label: '45s',
  ageMs: 0,
});
const mute = (remainingMs: number, totalMs = 45_000) => ({ remainingMs, totalMs });

/** Delivers each frame at its time, and renders every 100 ms. */
function play(frames: Frames, until: number, reducedMotion = false) {
  let anchors = EMPTY_ANCHORS;
  let view = EMPTY_VIEW;
  const changes: string[] = [];
  for (let now = 0; now <= until; now += 100) {
    const parts = frames[now];
    // Only undefined means "no delivery"; null has to reach anchorFrame, which clears the anchors
    // for it.
    if (parts !== undefined) {
      const frame = parts && {
        v: 1 as const,
        seq: now,
        spin: null,
        result: null,
        mute: null,
        queued: 0,
        sound,
      };
      // The parts go last, so that they replace the nulls of the blank frame.
      anchors = anchorFrame(anchors, frame && { ...frame, ...parts }, now);
    }
    // Read before the step, so that only changes are logged. The view starts hidden, hence no log
    // begins with "hidden 0".
    const { phase } = view;
    view = nextView(view, anchors, now, reducedMotion);
    if (view.phase !== phase) changes.push(`${view.phase} ${now}`);
  }
  return { view, phases: changes.join(', ') };
}

// In the first case the mute of 45000 arrives at 5000 and ends at 50000; the frame at 6500 with
// 43500 left gives the same end. The notice then holds for 2300, until 52300. The last frame goes
// stale at 36500, but the countdown runs on, since staleness ends only spins and results.
test.each<[string, Frames, string]>([
  [
    'a whole mute',
    { 0: { spin: spin() }, 5000: { result: result('a'), mute: mute(45_000) }, 6500: { mute: mute(43_500) } },
    'spin 0, reveal 5000, timer 6500, unmuted 50000, hidden 52300',
  ],
  [
    'a repeated spin keeps its start, a new one takes its own',
    {
      0: { spin: spin() },
      1000: { spin: spin({ elapsedMs: 4000 }) },
      6000: { spin: spin({ id: 'b', elapsedMs: 3000 }) },
      9000: null,
    },
    'spin 0, reveal 5000, spin 6000, reveal 8000, hidden 9000',
  ],
  [
    'the result of a missed spin is not revealed on the one before',
    { 0: { spin: spin({ elapsedMs: 5000 }) }, 1000: { result: result('b'), mute: mute(2000) } },
    'reveal 0, timer 1000, unmuted 3000, hidden 5300',
  ],
  [
    'an emptied page ends a countdown with the notice',
    { 0: { mute: mute(9000) }, 1000: null },
    'timer 0, unmuted 1000, hidden 3300',
  ],
  [
    'a full unmute without a countdown has no hold',
    { 0: { result: result('u', 'unmute') }, 1500: {} },
    'unmuted 0, hidden 1500',
  ],
  [
    'the notice waits for a spin during which the countdown ended',
    { 0: { mute: mute(2000) }, 1000: { spin: spin(), mute: mute(1000) }, 7500: {} },
    'timer 0, spin 1000, reveal 6000, unmuted 7500, hidden 9800',
  ],
  ['a dead application leaves nothing behind', { 0: { spin: spin() } }, 'spin 0, reveal 5000, hidden 30000'],
])('%s', (_name, frames, phases) => {
  expect(play(frames, 60_000).phases).toBe(phases);
});

// The first countdown ends at 10000. Sent again at 1000, 9600 would end at 10600: 600 off, so the
// old end stays and 9000 remain. With 9601 the gap is 601 and the new end counts. 9100 is only 100
// off, but its total differs, which makes it another countdown.
test.each([
  ['within the tolerance', mute(9600), 9000],
  ['beyond it', mute(9601), 9601],
  ['with another total', mute(9100, 60_000), 9100],
])('a countdown sent again %s', (_name, again, remainingMs) => {
  const { view } = play({ 0: { mute: mute(10_000) }, 1000: { mute: again } }, 1000);
  expect(view.countdown?.remainingMs).toBe(remainingMs);
});

test('a spin eases out, and under reduced motion stands still until it lands', () => {
  const progressAt = (now: number, reduced: boolean) =>
    play({ 0: { spin: spin() } }, now, reduced).view.shown?.progress;
  // After 3000 of 5000 ms the raw share is 0.6, and 1 - 0.4 ** 4 = 0.9744.
  expect(progressAt(3000, false)).toBeCloseTo(0.9744);
  expect([progressAt(4900, true), progressAt(5000, true)]).toEqual([0, 1]);
});
