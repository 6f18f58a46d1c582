const startsWith = (bytes: Uint8Array, text: string, at = 0) =>
  Buffer.from(bytes.subarray(at, at + text.length)).toString('latin1') === text;

const isMp3 = (bytes: Uint8Array) =>
  startsWith(bytes, 'ID3') || (bytes[0] === 0xff && ((bytes[1] ?? 0) & 0xe0) === 0xe0);

const SIGNS: readonly (readonly [type: string, fits: (bytes: Uint8Array) => boolean])[] = [
  ['image/png', (bytes) => startsWith(bytes, '\x89PNG')],
  ['image/jpeg', (bytes) => startsWith(bytes, '\xff\xd8\xff')],
  ['image/gif', (bytes) => startsWith(bytes, 'GIF8')],
  ['image/webp', (bytes) => startsWith(bytes, 'RIFF') && startsWith(bytes, 'WEBP', 8)],
  ['audio/wav', (bytes) => startsWith(bytes, 'RIFF') && startsWith(bytes, 'WAVE', 8)],
  ['audio/ogg', (bytes) => startsWith(bytes, 'OggS')],
  ['audio/webm', (bytes) => startsWith(bytes, '\x1a\x45\xdf\xa3')],
  ['audio/mpeg', isMp3],
];

/** What a file is, by its content: names and declared types are the sender's word. */
export const mediaTypeOf = (bytes: Uint8Array): string | null =>
  SIGNS.find(([, fits]) => fits(bytes))?.[0] ?? null;
