/*
 * Plays ticks while a wheel turns and a two-note chime when it lands, made with oscillators
 * instead of sound files. `useSpinSound` compares the tick index and the landing with those of its
 * last effect run, and asks for a sound when one has moved on.
 */
import { useEffect, useRef } from 'react';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import { contextForSound } from '../common/audio-context.ts';
import type { SpinMoment } from './timeline.ts';

/** An exponential ramp can't reach 0. */
const SILENCE = 0.0001;
/**
 * A tick that comes sooner is dropped, not delayed, which leaves about 22 a second at most.
 */
const MIN_TICK_GAP_MS = 45;
/**
 * Rises for a mute, falls for a demute.
 */
const CHIME_HZ = { mute: [587.33, 880], demute: [880, 587.33] } as const;

/** For the whole page. */
let lastTickAt = -Infinity;

interface Tone {
  hz: number;
  /** In seconds, like `length`. */
  offset?: number;
  length: number;
  /**
   * Has to be above 0 for the exponential ramp; `useSpinSound` stops a volume of 0 before it gets
   * here.
   */
  peak: number;
  wave?: OscillatorType;
}

function startTone(context: AudioContext, { hz, offset = 0, length, peak, wave = 'sine' }: Tone): void {
  try {
    const start = context.currentTime + offset;
    const voice = context.createOscillator();
    const envelope = context.createGain();
    voice.type = wave;
    voice.frequency.value = hz;
    envelope.gain.setValueAtTime(SILENCE, start);
    // A rise over 6 ms, since a sudden start would click.
    envelope.gain.exponentialRampToValueAtTime(peak, start + 0.006);
    envelope.gain.exponentialRampToValueAtTime(SILENCE, start + length);
    voice.connect(envelope).connect(context.destination);
    voice.start(start);
    // Stops a little after the fade has ended, so the cut isn't heard.
    voice.stop(start + length + 0.02);
  } catch {
    // The picture goes on without sound.
  }
}

function playTick(volume: number): void {
  if (performance.now() - lastTickAt < MIN_TICK_GAP_MS) return;
  lastTickAt = performance.now();
  const context = contextForSound('tick');
  if (context) startTone(context, { hz: 1250, length: 0.035, peak: 0.09 * volume, wave: 'triangle' });
}

function playLand(action: MuteWheelSpin['action'], volume: number): void {
  const [first, second] = CHIME_HZ[action];
  const context = contextForSound('chime');
  if (!context) return;
  startTone(context, { hz: first, length: 0.32, peak: 0.14 * volume });
  // Starts while the first note, 0.32 s long, still sounds.
  startTone(context, { hz: second, offset: 0.11, length: 0.5, peak: 0.14 * volume });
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
    // Stored before any return, so ticks passed in silence aren't made up for when the volume
    // rises.
    last.current = { id, index, landed };
    // A new spin only sets the values to compare with, and `before.landed` keeps a later volume
    // change from chiming again.
    if (!action || volume <= 0 || before.id !== id || before.landed) return;
    // A jump from index 3 to 7 between two runs gives one tick, not four.
    if (landed) playLand(action, volume);
    else if (index > before.index) playTick(volume);
  }, [id, action, index, landed, volume]);
}
