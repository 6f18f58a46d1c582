import type { Cancel, Clock } from '#shared/clock.ts';
import type { MuteWheelAction, MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelLiveFrame, MuteWheelResult, MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';
import {
  applyMuteWheelResult,
  formatMuteSeconds,
  muteWheelStageSegments,
  NO_COUNTDOWN,
  pickMuteWheelSegment,
} from '#shared/mute-wheel/spin.ts';
import type { Random } from '#shared/random.ts';

interface MuteWheelQueueItem {
  action: MuteWheelAction;
  viewer: string | null;
}

interface Dependencies {
  config(): MuteWheelConfig;
  /** Called when `picture` would return something else. */
  changed(): void;
  clock: Clock;
  random: Random;
}

/** The queue of spins, the one on screen, and the countdown. */
export function createWheel({ config, changed, clock, random }: Dependencies) {
  let queue: MuteWheelQueueItem[] = [];
  let current: { spin?: MuteWheelSpin; result?: MuteWheelResult; since: number; cancel: Cancel } | null =
    null;
  let countdown: { endsAt: number; totalMs: number; cancel: Cancel } | null = null;
  let idCount = 0;

  const freshId = () => `mw-${clock.now().toString(36)}-${++idCount}`;

  function mute(): MuteCountdown | null {
    if (!countdown) return null;
    const { endsAt, totalMs } = countdown;
    // A clock that was set back would lengthen the mute.
    const remainingMs = Math.min(endsAt - clock.now(), totalMs);
    return remainingMs > 0 ? { remainingMs, totalMs } : null;
  }

  function setMute({ remainingMs, totalMs }: MuteCountdown): void {
    countdown?.cancel();
    countdown =
      remainingMs > 0
        ? { endsAt: clock.now() + remainingMs, totalMs, cancel: clock.after(remainingMs, unmute) }
        : null;
  }

  function unmute(): void {
    setMute(NO_COUNTDOWN);
    changed();
  }

  function land(id: string, action: MuteWheelAction, seconds: number, label: string): void {
    const { play } = config();
    setMute(applyMuteWheelResult(mute() ?? NO_COUNTDOWN, action, seconds, play));
    const cancel = clock.after(play.gapMs, () => {
      current = null;
      pump();
    });
    current = { result: { id, action, seconds, label, ageMs: 0 }, since: clock.now(), cancel };
  }

  /** An item that has no effect is skipped: `current` stays null. */
  function start({ action, viewer }: MuteWheelQueueItem): void {
    const { muteSegments, demuteSegments, style, play } = config();
    if (action !== 'mute' && !mute()) return;
    if (action === 'unmute') return land(freshId(), action, 0, style.text.unmutedLabel);

    const segments =
      action === 'mute'
        ? muteWheelStageSegments(muteSegments, style.colors.segments)
        : muteWheelStageSegments(demuteSegments, style.colors.demuteSegments);
    const winner = pickMuteWheelSegment(segments, random) ?? -1;
    const segment = segments[winner];
    if (!segment) return;
    const seed = Math.floor(random() * 2 ** 31);
    const spin = {
      id: freshId(),
      action,
      segments,
      winner,
      seed,
      durationMs: play.spinMs,
      elapsedMs: 0,
      viewer,
    };
    const cancel = clock.after(play.spinMs, () => {
      const { label, seconds } = segment;
      land(
        spin.id,
        action,
        seconds,
        label || (seconds > 0 ? formatMuteSeconds(seconds) : config().style.text.nothingLabel),
      );
      changed();
    });
    current = { spin, since: clock.now(), cancel };
  }

  function startNext(): void {
    while (!current) {
      const item = queue.shift();
      if (!item) return;
      start(item);
    }
  }

  function pump(): void {
    startNext();
    changed();
  }

  return {
    /** Returns how many found no room in the queue. */
    enqueue(action: MuteWheelAction, count: number, viewerName: string | null): number {
      const { play, style } = config();
      const room = Math.max(0, play.queueMax - queue.length) + (current ? 0 : 1);
      const item = { action, viewer: style.showViewer ? viewerName : null };
      queue.push(...Array.from({ length: Math.min(count, room) }, () => item));
      if (room > 0) pump();
      return Math.max(0, count - room);
    },
    clearQueue(): void {
      queue = [];
      changed();
    },
    unmute,
    /** Clears everything without calling `changed`. */
    reset(): void {
      queue = [];
      current?.cancel();
      current = null;
      setMute(NO_COUNTDOWN);
    },
    picture(): Pick<MuteWheelLiveFrame, 'spin' | 'result' | 'mute' | 'queued'> {
      const { spin, result, since = 0 } = current ?? {};
      const age = clock.now() - since;
      return {
        spin: spin ? { ...spin, elapsedMs: age } : null,
        result: result ? { ...result, ageMs: age } : null,
        mute: mute(),
        queued: queue.length,
      };
    },
  };
}
