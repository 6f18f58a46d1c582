import type { Translate } from './text-key.ts';
import { fillParams } from './text-key.ts';

/** The lookups of the language that viewers read. */
export interface StreamWords {
  t: Translate;
  tCatalog(name: string): string;
  tGift(name: string): string;
}

const asWritten = (name: string) => name;
export const SOURCE_WORDS: StreamWords = { t: fillParams, tCatalog: asWritten, tGift: asWritten };
