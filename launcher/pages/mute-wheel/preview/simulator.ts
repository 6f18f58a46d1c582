import { observable } from '#launcher/kit/observable.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import type { MuteWheelAction, MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { agedFrame } from '#shared/mute-wheel/frame.ts';
import {
  applyMuteWheelResult,
  formatMuteSeconds,
  muteWheelStageSegments,
  NO_COUNTDOWN,
  pickMuteWheelSegment,
} from '#shared/mute-wheel/spin.ts';
import { freshId } from '#shared/mute-wheel/values.ts';
import type { Random } from '#shared/random.ts';

/** A frame, and the reading of the page's monotonic clock at which it was true. */
export interface HeldFrame {
  frame: MuteWheelLiveFrame | null;
  receivedAt: number;
}

export const NO_FRAME: HeldFrame = { frame: null, receivedAt: 0 };

const MIN_RESULT_MS = 1200;
const COUNTDOWN_SLACK_MS = 30;

interface Dependencies {
  /** Read at every step, so that an edit counts from the next test on. */
  config(): MuteWheelConfig;
  clock: Pick<Clock, 'now' | 'after'>;
  random?: Random;
}

type Item = { action: MuteWheelAction; viewer: string | null };
type Picture = Pick<MuteWheelLiveFrame, 'spin' | 'result' | 'mute'>;

/**
 * Plays the preview's tests as frames like the live engine's. Unlike that, it always has something to show: it spins a
 * demute without a countdown, and lands when all weights are 0.
 */
export function createSimulator({ config, clock, random = Math.random }: Dependencies) {
  const held = observable(NO_FRAME);
  let queue: Item[] = [];
  /** Set while an item plays. */
  let cancelStep: Cancel | null = null;
  let cancelCountdown: Cancel | undefined;

  function frameNow(): MuteWheelLiveFrame | null {
    const { frame, receivedAt } = held.get();
    return frame && agedFrame(frame, clock.now() - receivedAt);
  }

  function publish(change: Partial<Picture> = {}): void {
    const { seq = 0, spin = null, result = null, mute = null } = frameNow() ?? {};
    const { sound } = config().play;
    const picture = { spin, result, mute, ...change };
    cancelCountdown?.();
    if (picture.mute) cancelCountdown = clock.after(picture.mute.remainingMs + COUNTDOWN_SLACK_MS, publish);
    held.set({
      frame: { v: 1, seq: seq + 1, queued: queue.length, sound, ...picture },
      receivedAt: clock.now(),
    });
  }

  function play({ action, viewer }: Item): void {
    const { style, play: rules, muteSegments, demuteSegments } = config();
    // With the time in it: the stream page outlives this one, and tells spins apart by their ids.
    const id = freshId('sim-');

    function settle(seconds: number, label: string): void {
      const mute = applyMuteWheelResult(frameNow()?.mute ?? NO_COUNTDOWN, action, seconds, rules);
      cancelStep = clock.after(Math.max(MIN_RESULT_MS, rules.gapMs), playNext);
      publish({
        spin: null,
        result: { id, action, seconds, label, ageMs: 0 },
        mute: mute.remainingMs > 0 ? mute : null,
      });
    }

    if (action === 'unmute') return settle(0, style.text.unmutedLabel);
    const segments =
      action === 'mute'
        ? muteWheelStageSegments(muteSegments, style.colors.segments)
        : muteWheelStageSegments(demuteSegments, style.colors.demuteSegments);
    const winner = pickMuteWheelSegment(segments, random) ?? 0;
    const { seconds = 0, label } = segments[winner] ?? {};
    const said = label || (seconds > 0 ? formatMuteSeconds(seconds) : style.text.nothingLabel);
    cancelStep = clock.after(rules.spinMs, () => settle(seconds, said));
    publish({
      result: null,
      spin: {
        id,
        action,
        segments,
        winner,
        seed: Math.floor(random() * 2 ** 31),
        durationMs: rules.spinMs,
        elapsedMs: 0,
        viewer: style.showViewer ? viewer : null,
      },
    });
  }

  function playNext(): void {
    cancelStep = null;
    const item = queue.shift();
    if (item) play(item);
    else publish({ result: null });
  }

  return {
    get: held.get,
    subscribe: held.subscribe,
    trigger(action: MuteWheelAction, viewer: string | null = null): void {
      if (queue.length >= config().play.queueMax) return;
      queue.push({ action, viewer });
      if (cancelStep) publish();
      else playNext();
    },
    /** Leaves no timer behind. */
    reset(): void {
      cancelStep?.();
      cancelStep = null;
      queue = [];
      publish({ spin: null, result: null, mute: null });
    },
  };
}
