import { pageAudioContext, unlockPageAudio } from '../../common/audio-context.ts';
import { luckyElapsedMs } from '../motion/clock.ts';
import type { LuckyTheme } from '../themes.ts';
import type { ScheduledLuckyCue } from './schedule.ts';
import { synthCue } from './synth.ts';

/** A cue that is later than this would be out of step with the picture. */
const MAX_LATE_MS = 40;
const FADE_MS = 120;

interface CuePlay {
  cues: readonly ScheduledLuckyCue[];
  startedAtMs: number;
  sound: LuckyTheme['sound'];
  volume: number;
}

function schedule(context: AudioContext, { cues, startedAtMs, sound, volume }: CuePlay): () => void {
  const bus = context.createGain();
  bus.gain.value = volume;
  bus.connect(context.destination);
  const now = context.currentTime;
  const elapsedMs = luckyElapsedMs(startedAtMs);
  const voices = cues
    .filter(({ atMs }) => atMs >= elapsedMs - MAX_LATE_MS)
    .flatMap((cue) => synthCue(bus, cue, now + Math.max(0, cue.atMs - elapsedMs) / 1000, sound));

  return () => {
    const silentAt = context.currentTime + FADE_MS / 1000;
    bus.gain.setValueAtTime(volume, context.currentTime);
    bus.gain.linearRampToValueAtTime(0, silentAt);
    for (const voice of voices) voice.stop(silentAt + 0.02);
    setTimeout(() => bus.disconnect(), 2 * FADE_MS);
  };
}

/** Puts all cues on the audio clock at once, so that no timer can delay one. Returns what fades them out. */
export function playLuckyCues(play: CuePlay): () => void {
  const context = pageAudioContext();
  if (!context) return () => {};
  if (context.state === 'running') return schedule(context, play);

  // A listener can be taken back; callbacks on a resume that never settles would pile up.
  let fadeOut: (() => void) | undefined;
  const startWhenRunning = () => {
    if (context.state === 'running') fadeOut ??= schedule(context, play);
  };
  context.addEventListener('statechange', startWhenRunning);
  unlockPageAudio();
  return () => {
    context.removeEventListener('statechange', startWhenRunning);
    fadeOut?.();
  };
}
