/** Frequency lines of one granule (13 ms) that sound, 38 Hz apart, and how loud: each step is 1.5 dB. */
export interface Granule {
  lines: readonly number[];
  gain: number;
}

const FRAME_BYTES = 208;
const SILENT: Granule = { lines: [], gain: 0 };

class Bits {
  readonly bytes = Buffer.alloc(FRAME_BYTES);
  private at = 0;

  put(value: number, length: number): void {
    for (let bit = length - 1; bit >= 0; bit--) {
      const index = this.at >> 3;
      if ((value >> bit) & 1) this.bytes[index] = (this.bytes[index] ?? 0) | (0x80 >> (this.at & 7));
      this.at += 1;
    }
  }
}

const pairsOf = ({ lines }: Granule) => (lines.length ? Math.floor(Math.max(...lines) / 2) + 1 : 0);

/** Huffman codes of a pair of lines that are silent or sound with the smallest value. */
function pairBits(first: boolean, second: boolean): readonly [value: number, length: number] {
  if (first && second) return [0b00000, 5];
  if (first) return [0b010, 3];
  return second ? [0b0010, 4] : [1, 1];
}

const codesOf = (granule: Granule) =>
  Array.from({ length: pairsOf(granule) }, (_, pair) =>
    pairBits(granule.lines.includes(pair * 2), granule.lines.includes(pair * 2 + 1)),
  );

/**
 * An MP3 (MPEG 1 Layer III, mono, 44.1 kHz, 64 kbit/s) of plain tones: enough for a voice that says nothing.
 */
export function encodeMp3(granules: readonly Granule[]): Buffer {
  const frames: Buffer[] = [];
  for (let index = 0; index < granules.length; index += 2) {
    const pair = [granules[index] ?? SILENT, granules[index + 1] ?? SILENT];
    const bits = new Bits();
    bits.put(0xfffb50c4, 32);
    bits.put(0, 18);
    for (const granule of pair) {
      bits.put(
        codesOf(granule).reduce((sum, [, length]) => sum + length, 0),
        12,
      );
      bits.put(pairsOf(granule), 9);
      bits.put(granule.gain, 8);
      bits.put(0, 5);
      // The same code table in all three regions, so their borders don't matter.
      for (let region = 0; region < 3; region++) bits.put(1, 5);
      bits.put(0, 10);
    }
    for (const granule of pair) for (const [value, length] of codesOf(granule)) bits.put(value, length);
    frames.push(bits.bytes);
  }
  return Buffer.concat(frames);
}
