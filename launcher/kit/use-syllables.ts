/*
 * Reads the current locale's marker on each render, and stores the loaded locale only to cause one
 * more render, since loading by itself wouldn't make React call syllablesOf again.
 */
import { useEffect, useState } from 'react';
import type { MarkSyllables } from '#scenes/syllables/syllables.ts';
import { loadSyllables, syllablesOf } from '#scenes/syllables/syllables.ts';
import { useLocale } from './text.ts';

/** Marks nothing until the language's patterns have loaded. */
export function useSyllables(): MarkSyllables {
  const locale = useLocale();
  const [, setLoaded] = useState<string | null>(null);
  useEffect(() => void loadSyllables(locale).then(() => setLoaded(locale)), [locale]);
  return syllablesOf(locale);
}
