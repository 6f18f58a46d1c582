import { seeded } from '../art/seeded.ts';
import type { Granule } from './mp3.ts';
import { encodeMp3 } from './mp3.ts';

/** Where a mouth resonates for each vowel, as frequency lines of 38 Hz. */
const VOWELS: Readonly<Record<string, readonly [number, number]>> = {
  a: [19, 31],
  e: [12, 48],
  i: [8, 58],
  o: [13, 22],
  u: [9, 20],
};
const PAUSE: Granule = { lines: [], gain: 0 };
const LOUD = 198;

/**
 * A voice that babbles in the rhythm of the text: there is no speech machine on the streamer's computer, and
 * silence would look like a fault.
 */
export function babble(text: string, voice = ''): Buffer {
  const pitch = 4 + Math.floor(seeded(voice)() * 3);
  const granules: Granule[] = [];
  for (const letter of text.toLowerCase().normalize('NFD')) {
    const vowel = VOWELS[letter];
    if (vowel) {
      const lines = [pitch, pitch * 2, ...vowel];
      for (const gain of [LOUD - 6, LOUD, LOUD, LOUD - 2, LOUD - 5, LOUD - 10])
        granules.push({ lines, gain });
    } else if (/[.,!?]/.test(letter)) granules.push(...Array<Granule>(14).fill(PAUSE));
    else if (/\s/.test(letter)) granules.push(...Array<Granule>(4).fill(PAUSE));
    else if (/\p{L}/u.test(letter)) granules.push({ lines: [pitch], gain: LOUD - 10 }, PAUSE);
  }
  return encodeMp3([...granules, PAUSE, PAUSE]);
}
