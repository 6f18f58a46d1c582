import { isUtf8 } from 'node:buffer';
import { readFile } from 'node:fs/promises';

/** A file of the streamer's that gets an entry of the mod. Read as Latin-1, what isn't UTF-8 keeps every byte. */
export interface TheirText {
  text: string;
  /** For writing it back as it was encoded. */
  encode(text: string): Buffer;
}

/** Null when there is none. */
export async function readTheirText(path: string): Promise<TheirText | null> {
  const bytes = await readFile(path).catch((error) => {
    if (error.code === 'ENOENT') return null;
    throw error;
  });
  if (!bytes) return null;
  const encoding = isUtf8(bytes) ? 'utf8' : 'latin1';
  return { text: bytes.toString(encoding), encode: (text) => Buffer.from(text, encoding) };
}
