import { useEffect, useRef } from 'react';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import { pageAudioContext, unlockPageAudio } from '../common/audio-context.ts';
import type { SpinMoment } from './timeline.ts';

/** An exponential ramp can't reach 0. */
const SILENCE = 0.0001;
const MIN_TICK_GAP_MS = 45;
const CHIME_HZ = { mute: [587.33, 880], demute: [880, 587.33] } as const;

/** For the whole page. */
let lastTickAt = -Infinity;

/** `offset` and `length` are in seconds. */
function tone(hz: number, offset: number, length: number, peak: number, wave: OscillatorType = 'sine'): void {
  const context = pageAudioContext();
  if (!context) return;
  unlockPageAudio();
  try {
    const start = context.currentTime + offset;
    const voice = context.createOscillator();
    const envelope = context.createGain();
    voice.type = wave;
    voice.frequency.value = hz;
    envelope.gain.setValueAtTime(SILENCE, start);
    envelope.gain.exponentialRampToValueAtTime(peak, start + 0.006);
    envelope.gain.exponentialRampToValueAtTime(SILENCE, start + length);
    voice.connect(envelope).connect(context.destination);
    voice.start(start);
    voice.stop(start + length + 0.02);
  } catch {
    // The picture goes on without sound.
  }
}

function playTick(volume: number): void {
  if (performance.now() - lastTickAt < MIN_TICK_GAP_MS) return;
  lastTickAt = performance.now();
  tone(1250, 0, 0.035, 0.09 * volume, 'triangle');
}

function playLand(action: MuteWheelSpin['action'], volume: number): void {
  const [first, second] = CHIME_HZ[action];
  tone(first, 0, 0.32, 0.14 * volume);
  tone(second, 0.11, 0.5, 0.14 * volume);
}

/** Ticks and one chime. A spin's first render is silent, so a page that joins after the landing doesn't chime. */
export function useSpinSound(active: SpinMoment | null, ticks: number, volume: number): void {
  const id = active?.spin.id;
  const action = active?.spin.action;
  const landed = active?.landed;
  const index = Math.floor((active?.progress ?? 0) * ticks);
  const last = useRef({ id, index, landed });

  useEffect(() => {
    const before = last.current;
    last.current = { id, index, landed };
    if (!action || volume <= 0 || before.id !== id || before.landed) return;
    if (landed) playLand(action, volume);
    else if (index > before.index) playTick(volume);
  }, [id, action, index, landed, volume]);
}
