/*
 * Builds short sounds from a table of tones and returns them as mono 16-bit WAV files. The waves
 * of a sound's tones are added up in one array of samples, which is then clipped and written
 * behind a 44-byte header. Noise is seeded with the name, so a name gives the same bytes each
 * time. An unknown name gives no file, while its size is reported as the bare 44 bytes. The size
 * is calculated separately, so a change to header or sample format has to be made in both places.
 */
import { seeded } from './seeded.ts';

type Wave = 'sine' | 'square' | 'saw' | 'noise';
/** One tone: when it starts and how long it lasts in seconds, from which pitch to which, and how loud. */
type Tone = readonly [at: number, length: number, from: number, to: number, wave?: Wave, gain?: number];

const RATE = 22_050;

/**
 * Each note gets a quieter, shorter partner an octave higher. Notes start `gap` seconds apart and
 * may overlap.
 */
const chime = (notes: readonly number[], gap: number, length: number): Tone[] =>
  notes.flatMap((pitch, index): Tone[] => [
    [index * gap, length, pitch, pitch, 'sine', 0.5],
    [index * gap, length * 0.6, pitch * 2, pitch * 2, 'sine', 0.18],
  ]);

export const SOUNDS: Readonly<Record<string, readonly Tone[]>> = {
  Bell: chime([880], 0, 1.4),
  Coin: [
    [0, 0.08, 988, 988, 'square', 0.25],
    [0.08, 0.4, 1319, 1319, 'square', 0.25],
  ],
  'Level up': chime([523, 659, 784, 1047], 0.1, 0.5),
  Pop: [[0, 0.09, 900, 240, 'sine', 0.8]],
  Quack: [
    [0, 0.16, 520, 340, 'saw', 0.4],
    [0.2, 0.16, 520, 330, 'saw', 0.4],
  ],
  Whoosh: [[0, 0.6, 1, 1, 'noise', 0.35]],
  Thunder: [
    [0, 1.9, 1, 1, 'noise', 0.5],
    [0, 1.6, 58, 34, 'sine', 0.7],
  ],
  'Sad trombone': [
    [0, 0.3, 294, 290, 'saw', 0.3],
    [0.35, 0.3, 277, 274, 'saw', 0.3],
    [0.7, 0.3, 262, 258, 'saw', 0.3],
    [1.05, 0.9, 247, 208, 'saw', 0.3],
  ],
  'Air horn': [
    [0, 0.22, 415, 415, 'saw', 0.35],
    [0.28, 0.9, 415, 405, 'saw', 0.35],
  ],
  'Door bell': chime([659, 523], 0.45, 1),
  'Drum roll': Array.from(
    { length: 16 },
    (_, index): Tone => [index * 0.06, 0.08, 190, 120, 'noise', 0.2 + index * 0.02],
  ),
  Applause: Array.from({ length: 40 }, (_, index): Tone => [index * 0.045, 0.05, 1, 1, 'noise', 0.3]),
};

const waveAt = (wave: Wave, phase: number, random: () => number): number => {
  // The position within one cycle: phase 2.75 gives 0.75, so square is -1 and saw 0.5. Noise
  // ignores the phase, and with it both pitches of a tone.
  const turn = phase - Math.floor(phase);
  if (wave === 'square') return turn < 0.5 ? 1 : -1;
  if (wave === 'saw') return turn * 2 - 1;
  if (wave === 'noise') return random() * 2 - 1;
  return Math.sin(phase * 2 * Math.PI);
};

/**
 * The check for own keys keeps names such as "constructor" from finding inherited members.
 */
const tonesOf = (name: string) => (Object.hasOwn(SOUNDS, name) ? (SOUNDS[name] ?? []) : []);
/**
 * The end of the last tone counts, and the 0 covers an empty list. Pop lasts 0.09 seconds: 1985
 * samples, or 4014 bytes as a file.
 */
const samplesOf = (tones: readonly Tone[]) =>
  Math.ceil(RATE * Math.max(0, ...tones.map(([at, length]) => at + length)));

/** How large the file will be, without making it. */
export const soundSize = (name: string): number => 44 + samplesOf(tonesOf(name)) * 2;

/** A short sound as a WAV file. */
export function soundFile(name: string): Buffer | null {
  const tones = tonesOf(name);
  if (!tones.length) return null;
  const random = seeded(name);
  const samples = new Float32Array(samplesOf(tones));
  for (const [at, length, from, to, wave = 'sine', gain = 0.5] of tones) {
    let phase = 0;
    for (let step = 0; step < length * RATE; step++) {
      const share = step / (length * RATE);
      // Adding up the phase keeps the wave unbroken while the pitch glides.
      phase += (from + (to - from) * share) / RATE;
      // Rises during the first fortieth of the tone and fades to nothing at its end, so that it
      // doesn't click.
      const loudness = gain * Math.min(1, share * 40) * (1 - share) ** 1.6;
      const index = Math.floor(at * RATE) + step;
      if (index < samples.length)
        samples[index] = (samples[index] ?? 0) + waveAt(wave, phase, random) * loudness;
    }
  }
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0, 'latin1');
  // The size in this field leaves out the first eight bytes.
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8, 'latin1');
  // The format part has 16 bytes: PCM, one channel, rate, bytes per second, bytes per sample and
  // bits per sample.
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36, 'latin1');
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((sample, index) => {
    // Added tones can pass 1, and `writeInt16LE` throws beyond 32767, so the sum is clipped first.
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 32_000), 44 + index * 2);
  });
  return file;
}
