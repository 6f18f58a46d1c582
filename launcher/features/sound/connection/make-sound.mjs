// Writes one sound of the live connection: `node make-sound.mjs connected > connected.wav`.
const RATE = 22_050;

/** Each note: its pitch in Hz, when it starts, and how long it rings, in seconds. */
const SOUNDS = {
  connected: [
    { pitch: 523.25, start: 0, length: 0.35 },
    { pitch: 659.25, start: 0.09, length: 0.35 },
    { pitch: 783.99, start: 0.18, length: 0.5 },
  ],
  'connection-lost': [
    { pitch: 587.33, start: 0, length: 0.3 },
    { pitch: 440, start: 0.16, length: 0.3 },
    { pitch: 349.23, start: 0.32, length: 0.55 },
  ],
};

/**
 * Struck like a small bell.
 * @param {{ pitch: number, start: number, length: number }} note
 * @param {number} time
 */
function sampleOf({ pitch, start, length }, time) {
  const at = time - start;
  if (at < 0 || at > length) return 0;
  const strength = Math.min(1, at / 0.008) * Math.exp((-5 * at) / length) * (1 - at / length);
  return strength * (Math.sin(2 * Math.PI * pitch * at) + 0.25 * Math.sin(4 * Math.PI * pitch * at));
}

const notes = SOUNDS[process.argv[2] === 'connected' ? 'connected' : 'connection-lost'];
const seconds = Math.max(...notes.map(({ start, length }) => start + length));
const count = Math.round(RATE * seconds);

const wav = Buffer.alloc(44 + 2 * count);
wav.write('RIFF', 0);
wav.writeUInt32LE(36 + 2 * count, 4);
wav.write('WAVEfmt ', 8);
wav.writeUInt32LE(16, 16);
wav.writeUInt16LE(1, 20);
wav.writeUInt16LE(1, 22);
wav.writeUInt32LE(RATE, 24);
wav.writeUInt32LE(2 * RATE, 28);
wav.writeUInt16LE(2, 32);
wav.writeUInt16LE(16, 34);
wav.write('data', 36);
wav.writeUInt32LE(2 * count, 40);
for (let index = 0; index < count; index++) {
  const loudness = notes.reduce((sum, note) => sum + sampleOf(note, index / RATE), 0);
  wav.writeInt16LE(Math.round(11_000 * loudness), 44 + 2 * index);
}
process.stdout.write(wav);
