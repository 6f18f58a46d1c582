/*
 * Turns one cue into Web Audio voices: oscillator tones and filtered bursts of white noise, which
 * run through a gain envelope into the caller's bus. The sources are already started and given
 * their end when they are returned, and the caller holds on to them to stop them early. The noise
 * samples are the one thing kept between calls.
 */
import { clamp01, sequence } from '#shared/lucky/plan/math.ts';
import type { LuckyTheme } from '../themes.ts';
import type { ScheduledLuckyCue } from './schedule.ts';

// Times are seconds on the audio clock.

type Envelope = readonly [peak: number, attack: number, decay: number];

/** An exponential ramp can't reach 0. */
const SILENCE = 0.0001;
/**
 * Four of the twelve equal semitones of an octave, about 1.26 as a frequency ratio.
 */
const MAJOR_THIRD = 2 ** (4 / 12);

/**
 * Kept across plays, and made anew when a context has another sample rate.
 */
let noiseBuffer: AudioBuffer | null = null;

function whiteNoise(context: BaseAudioContext): AudioBuffer {
  if (noiseBuffer?.sampleRate === context.sampleRate) return noiseBuffer;
  // One channel of exactly one second, as the length in samples equals the sample rate.
  noiseBuffer = context.createBuffer(1, context.sampleRate, context.sampleRate);
  const samples = noiseBuffer.getChannelData(0);
  let state = 49_723_857;
  for (let index = 0; index < samples.length; index++) {
    // The unsigned shift keeps the state within 0 to 0xffffffff, which the next line maps to -1 to
    // 1. The fixed seed gives the same samples each time.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    samples[index] = (state / 0xffff_ffff) * 2 - 1;
  }
  return noiseBuffer;
}

/**
 * Before `when` the gain still has its default of 1, so a source must not start earlier than its
 * envelope.
 */
function envelope(bus: AudioNode, when: number, [peak, attack, decay]: Envelope): GainNode {
  const stage = bus.context.createGain();
  stage.gain.setValueAtTime(SILENCE, when);
  stage.gain.linearRampToValueAtTime(peak, when + attack);
  stage.gain.exponentialRampToValueAtTime(SILENCE, when + attack + decay);
  stage.connect(bus);
  return stage;
}

/**
 * `seconds` has to cover attack plus decay, or the tone is cut off with a click. A tick lasts
 * 0.065 s for an envelope of 0.048 s.
 */
function tone(
  bus: AudioNode,
  when: number,
  seconds: number,
  shape: Envelope,
  hz: number,
  type: OscillatorType = 'sine',
) {
  const voice = bus.context.createOscillator();
  voice.type = type;
  voice.frequency.value = hz;
  voice.connect(envelope(bus, when, shape));
  voice.start(when);
  voice.stop(when + seconds);
  return voice;
}

interface Filter {
  type: BiquadFilterType;
  hz: number;
  /** Where the frequency has glided to when the noise ends. */
  toHz?: number;
  q?: number;
}

/**
 * The start offset stays below 0.5 s and the buffer lasts 1 s, so a burst longer than about 0.48 s
 * would run out of samples. The longest here is the whoosh with 0.3 s.
 */
function noise(
  bus: AudioNode,
  when: number,
  seconds: number,
  shape: Envelope,
  { type, hz, toHz, q = 1 }: Filter,
) {
  const filter = bus.context.createBiquadFilter();
  filter.type = type;
  filter.Q.value = q;
  filter.frequency.setValueAtTime(hz, when);
  if (toHz) filter.frequency.exponentialRampToValueAtTime(toHz, when + seconds);
  filter.connect(envelope(bus, when, shape));
  const voice = bus.context.createBufferSource();
  voice.buffer = whiteNoise(bus.context);
  voice.connect(filter);
  // Each burst reads another stretch, or they would all sound the same.
  voice.start(when, (when * 7.31) % 0.5, seconds + 0.02);
  return voice;
}

/** Schedules the voices of one cue, each with its own end. */
export function synthCue(
  bus: AudioNode,
  { cue, progress, spanMs }: ScheduledLuckyCue,
  when: number,
  sound: LuckyTheme['sound'],
): AudioScheduledSourceNode[] {
  switch (cue) {
    case 'tick': {
      const hz = sound.tickLoHz + (sound.tickHiHz - sound.tickLoHz) * clamp01(progress);
      return [tone(bus, when, 0.065, [0.22, 0.003, 0.045], hz, sound.tickWave)];
    }
    case 'whoosh':
      return [noise(bus, when, 0.3, [0.14, 0.09, 0.21], { type: 'bandpass', hz: 2400, toHz: 500, q: 0.9 })];
    case 'riffle': {
      // A third of the span, in seconds: 240 ms give 0.08 s between bursts. Below 120 ms the floor
      // of 0.04 s holds.
      const step = Math.max(0.04, spanMs / 3000);
      return sequence(3, (burst) =>
        noise(bus, when + burst * step, 0.12, [0.08, 0.006, 0.12], {
          type: 'bandpass',
          hz: 3200 - 400 * burst,
          q: 1.4,
        }),
      );
    }
    case 'deal':
      return [noise(bus, when, 0.03, [0.1, 0.002, 0.03], { type: 'highpass', hz: 2000 })];
    case 'flip':
      return [
        noise(bus, when, 0.06, [0.12, 0.004, 0.06], { type: 'lowpass', hz: 900 }),
        tone(bus, when, 0.11, [0.07, 0.004, 0.08], 140),
      ];
    case 'land':
      return sequence(2, (note) =>
        tone(bus, when + note * 0.09, 0.75, [0.055, 0.012, 0.7], sound.chimeRootHz * MAJOR_THIRD ** note),
      );
  }
}
