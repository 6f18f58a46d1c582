/*
 * Makes the sound of a pop from two generated parts, a short crack of noise and a falling low
 * tone, with no audio file. Both feed one gain node that sets the volume.
 */
import { contextForSound } from '../../common/audio-context.ts';
import { between } from '../math.ts';

/**
 * A quarter second of noise that fades with the cube of the time left: halfway through, an eighth
 * of the loudness remains.
 */
function crack(audio: AudioContext, output: AudioNode): void {
  const length = Math.round(0.25 * audio.sampleRate);
  const buffer = audio.createBuffer(1, length, audio.sampleRate);
  buffer.copyToChannel(
    Float32Array.from({ length }, (_, index) => between(-1, 1) * (1 - index / length) ** 3),
    0,
  );
  const noise = new AudioBufferSourceNode(audio, { buffer });
  noise.connect(new BiquadFilterNode(audio, { type: 'highpass', frequency: 900 })).connect(output);
  noise.start();
}

function thump(audio: AudioContext, output: AudioNode): void {
  const now = audio.currentTime;
  const tone = new OscillatorNode(audio);
  const envelope = new GainNode(audio);
  tone.frequency.setValueAtTime(160, now).exponentialRampToValueAtTime(50, now + 0.18);
  // An exponential ramp can't reach 0, so it ends at 0.001, and the tone stops shortly after that.
  envelope.gain.setValueAtTime(0.8, now).exponentialRampToValueAtTime(0.001, now + 0.2);
  tone.connect(envelope).connect(output);
  tone.start();
  tone.stop(now + 0.22);
}

/** The sound of a pop, at a volume from 0 to 1. */
export function boom(volume: number): void {
  // At volume 0 no audio context is asked for.
  const audio = volume > 0 ? contextForSound('boom') : null;
  if (!audio) return;
  try {
    const output = new GainNode(audio, { gain: 0.5 * volume });
    output.connect(audio.destination);
    crack(audio, output);
    thump(audio, output);
  } catch {
    // An error here would end the frame loop.
  }
}
