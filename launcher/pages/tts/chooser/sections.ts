import type { Translate } from '#launcher/kit/text.ts';
import type { TtsVoice, TtsVoiceCategory } from '#shared/tts/voices.ts';
import { TTS_VOICES, voicesForLanguage } from '#shared/tts/voices.ts';
import { RANDOM_POOL, VOICE_KINDS } from '../model/catalogue.ts';

/** The choice of no fixed voice, which only viewers have. */
export const RANDOM_CHOICE = 'random';

export type SectionKey = 'viewer' | 'results' | 'pool' | TtsVoiceCategory;

export interface Section {
  key: SectionKey;
  /** Voice ids, or `RANDOM_CHOICE`. */
  ids: string[];
}

export interface Filter {
  language: string;
  isPool: boolean;
  kind: TtsVoiceCategory | 'All';
  query: string;
}

/** Ignores case and accents. */
const fold = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

export const matches = (voice: TtsVoice, translatedLabel: string, query: string): boolean =>
  [translatedLabel, voice.label].some((label) => fold(label).includes(fold(query.trim())));

const section = (key: SectionKey, voices: readonly TtsVoice[]): Section => ({
  key,
  ids: voices.map(({ id }) => id),
});

/** The language's voices by kind, without the kinds that it lacks. */
export function kindsOf(language: string): { kind: TtsVoiceCategory; voices: TtsVoice[] }[] {
  const all = voicesForLanguage(language);
  return VOICE_KINDS.map((kind) => ({
    kind,
    voices: all.filter(({ category }) => category === kind),
  })).filter(({ voices }) => voices.length);
}

export function listSections(filter: Filter, offersRandom: boolean, t: Translate): Section[] {
  if (filter.query.trim()) {
    const found = TTS_VOICES.filter((voice) => matches(voice, t(voice.label), filter.query));
    return [section('results', found)];
  }
  if (filter.isPool) return [section('pool', RANDOM_POOL)];
  const kinds = kindsOf(filter.language)
    .filter(({ kind }) => filter.kind === 'All' || kind === filter.kind)
    .map(({ kind, voices }) => section(kind, voices));
  return offersRandom ? [{ key: 'viewer', ids: [RANDOM_CHOICE] }, ...kinds] : kinds;
}
