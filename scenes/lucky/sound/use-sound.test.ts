// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { afterEach, assert, beforeEach, expect, test, vi } from 'vitest';
import { planTimeline } from '#shared/lucky/plan/plan-timeline.ts';
import { luckyNow, luckyPlayClock } from '../motion/clock.ts';
import { getLuckyTheme } from '../themes.ts';
import { useLuckySound } from './use-sound.ts';

/**
 * When the landing falls in the plan that startPlay builds, in milliseconds after the start.
 */
const LAND_MS = 3050;
/**
 * The clips that are playing now: play adds one and pause takes it out.
 */
let sounding: { volume: number }[] = [];

class FakeAudio {
  volume = 1;
  /**
   * Returns a promise as the real one does, because playLuckyClip calls catch on the result.
   */
  play = async () => void sounding.push(this);
  pause = () => {
    sounding = sounding.filter((audio) => audio !== this);
  };
  removeAttribute() {}
  load() {}
}

beforeEach(() => {
  sounding = [];
  vi.useFakeTimers();
  vi.stubGlobal('Audio', FakeAudio);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * A positive `ageMs` dates the start back, as for a stage that mounts in the middle of a play.
 */
function startPlay(ageMs = 0) {
  const plan = planTimeline({
    kind: 'cards',
    design: 'topcard',
    items: [{ id: 'a', weight: 1 }],
    winnerId: 'a',
  });
  assert(plan);
  const clock = luckyPlayClock(plan, plan);
  const play = { plan, theme: getLuckyTheme(null), startedAtMs: luckyNow() - ageMs };
  const initialProps = { enabled: true, volume: 0.5, preempted: false };
  const { rerender, unmount } = renderHook(
    ({ preempted, ...sound }) =>
      useLuckySound({ ...play, preempted, sound: { ...sound, clipUrl: 'https://a.example/win.mp3' } }, clock),
    { initialProps },
  );
  // Starts from the initial props each time, so change({}) brings the sound back.
  return { change: (to: Partial<typeof initialProps>) => rerender({ ...initialProps, ...to }), unmount };
}

// The first change comes before the start and replaces the waiting clip, hence 0.7. The second
// comes after it and must leave the volume alone.
test('the clip starts once whatever the volume does, and outlasts its stage', () => {
  const { change, unmount } = startPlay();
  change({ volume: 0.7 });
  vi.advanceTimersByTime(LAND_MS + 100);
  change({ volume: 0.9 });
  vi.advanceTimersByTime(100);
  unmount();
  vi.advanceTimersByTime(1000);
  expect(sounding).toMatchObject([{ volume: 0.7 }]);
});

test.each([{ enabled: false }, { volume: 0 }, { preempted: true }])(
  '%j fades the clip out for good',
  (silence) => {
    const { change } = startPlay();
    vi.advanceTimersByTime(LAND_MS);
    change(silence);
    // Half of the fade: five of ten steps of 30 ms bring 0.5 down to 0.25. Turning the sound on
    // again must not stop the other five.
    vi.advanceTimersByTime(150);
    expect(sounding).toMatchObject([{ volume: 0.25 }]);
    change({});
    vi.advanceTimersByTime(150);
    expect(sounding).toEqual([]);
  },
);

// The limit lies at 400 ms. A clip that is 300 ms late has a negative delay and starts at once.
test.each([
  [300, 1],
  [500, 0],
])('a stage that comes %i ms after the landing plays %i clips', (lateMs, count) => {
  startPlay(LAND_MS + lateMs);
  vi.advanceTimersByTime(10);
  expect(sounding).toHaveLength(count);
});
