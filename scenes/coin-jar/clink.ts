/*
 * Synthesizes a short ring from a few decaying oscillators that share one output gain.
 */
import { between } from '../canvas/math.ts';
import { contextForSound } from '../common/audio-context.ts';

const PARTIALS = [
  { factor: 1, gain: 1, decay: 0.16 },
  { factor: 2.76, gain: 0.45, decay: 0.07 },
  { factor: 5.4, gain: 0.2, decay: 0.04 },
];

/** A gift of radius `r` hits the glass; a smaller one rings higher. */
export function clink(loudness: number, r: number): void {
  const audio = loudness > 0.02 ? contextForSound('clink') : null;
  if (!audio) return;
  const now = audio.currentTime;
  // Radius 22 gives 3100 Hz and radius 44 about 2430; below 10 the pitch rises no further.
  const pitch = 3100 * (22 / Math.max(10, r)) ** 0.35;
  const output = new GainNode(audio, { gain: 0.18 * loudness });
  output.connect(audio.destination);
  for (const { factor, gain, decay } of PARTIALS) {
    const frequency = Math.min(audio.sampleRate / 2, pitch * factor * between(0.97, 1.03));
    const tone = new OscillatorNode(audio, { frequency });
    const envelope = new GainNode(audio);
    // An exponential ramp cannot end at 0, so it ends just above. The tone stops slightly later,
    // when it is inaudible.
    envelope.gain.setValueAtTime(gain, now).exponentialRampToValueAtTime(0.0001, now + decay);
    tone.connect(envelope).connect(output);
    tone.start();
    tone.stop(now + decay + 0.02);
  }
}
