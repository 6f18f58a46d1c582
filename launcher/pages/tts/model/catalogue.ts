import { giftMarketFlagUrl } from '#launcher/kit/art/flags.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { TTS_LANGUAGES } from '#shared/tts/languages.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import type { TtsVoice, TtsVoiceCategory } from '#shared/tts/voices.ts';
import { findVoiceById, RANDOM_MODE_VOICE_IDS, TTS_VOICES, voicesForLanguage } from '#shared/tts/voices.ts';

/** In the order in which kinds are listed. */
export const VOICE_KINDS = ['Standard', 'Character', 'Disney', 'Seasonal', 'Singing', 'Other'] as const;

const KINDS = {
  Standard: { icon: 'one', name: textKey('Standard'), voice: textKey('Standard voice') },
  Character: { icon: 'mask', name: textKey('Character'), voice: textKey('Character voice') },
  Disney: { icon: 'sparkle', name: textKey('Disney'), voice: textKey('Disney voice') },
  Seasonal: { icon: 'snow', name: textKey('Seasonal'), voice: textKey('Seasonal voice') },
  Singing: { icon: 'note', name: textKey('Singing'), voice: textKey('Singing voice') },
  Other: { icon: 'mic', name: textKey('Other'), voice: textKey('Other voice') },
} as const;

export const kindIcon = (kind: TtsVoiceCategory) => KINDS[kind].icon;
export const kindName = (kind: TtsVoiceCategory): TextKey => KINDS[kind].name;
export const kindVoiceLabel = (kind: TtsVoiceCategory): TextKey => KINDS[kind].voice;

const LANGUAGE_FLAGS = new Map(
  Object.entries({ en: 'US', fr: 'FR', de: 'DE', es: 'ES', pt: 'BR', id: 'ID', jp: 'JP', kr: 'KR' }),
);

/** The first match wins. */
const VOICE_FLAG_PREFIXES = [
  ['en_us_', 'US'],
  ['en_au_', 'AU'],
  ['en_uk_', 'GB'],
  ['es_mx_', 'MX'],
  ['es_', 'ES'],
  ['fr_', 'FR'],
  ['de_', 'DE'],
  ['br_', 'BR'],
  ['id_', 'ID'],
  ['jp_', 'JP'],
  ['kr_', 'KR'],
] as const;

export const languageFlag = (code: string): string => giftMarketFlagUrl(LANGUAGE_FLAGS.get(code) ?? '');

/** Empty for every voice but the standard ones, which are told apart by their accent. */
export function voiceFlag({ id, category }: TtsVoice): string {
  const match = category === 'Standard' && VOICE_FLAG_PREFIXES.find(([prefix]) => id.startsWith(prefix));
  return match ? giftMarketFlagUrl(match[1]) : '';
}

export function voiceInitials(label: string): string {
  const [first = '?', second = ''] = label
    .replace(/[()]/g, '')
    .split(/[\s-]+/)
    .filter(Boolean);
  return (first.charAt(0) + (/^[A-Z\d]/.exec(second)?.[0] ?? '')).toUpperCase();
}

const INITIAL_VOICES = TTS_VOICES.filter((voice) => !voiceFlag(voice));
const TONES = 4;

/** From 1. Neighbours in the catalogue never share one. */
export const voiceTone = (voice: TtsVoice): number =>
  (Math.max(0, INITIAL_VOICES.indexOf(voice)) % TONES) + 1;

export const VOICE_TOTAL = TTS_VOICES.length;
export const RANDOM_POOL = RANDOM_MODE_VOICE_IDS.flatMap((id) => findVoiceById(id) ?? []);
export const isInRandomPool = (voiceId: string): boolean => RANDOM_MODE_VOICE_IDS.includes(voiceId);

export const LANGUAGES_BY_SIZE = TTS_LANGUAGES.map((language) => ({
  ...language,
  count: voicesForLanguage(language.code).length,
})).sort((one, other) => other.count - one.count);

export const languageLabel = (code: string): TextKey =>
  TTS_LANGUAGES.find((language) => language.code === code)?.label ?? textKey('English');

/** What a viewer without a voice of their own gets: it follows the settings, whatever list is open. */
export const randomVoiceText = (
  { language, randomMode }: Pick<TtsSettings, 'language' | 'randomMode'>,
  t: Translate,
): string =>
  randomMode
    ? t('{count}-voice mix', { count: RANDOM_POOL.length })
    : t('A new {language} voice each time', { language: t(languageLabel(language)) });

/** A stored voice that the catalogue lacks goes by its id. */
export function voiceName(voiceId: string, t: Translate): string {
  const voice = findVoiceById(voiceId);
  return voice ? t(voice.label) : voiceId;
}
