import type { TextKey } from '../text-key.ts';
import { textKey } from '../text-key.ts';
import type { TtsLanguage } from './voices.ts';

export const TTS_LANGUAGES: readonly { code: TtsLanguage; label: TextKey }[] = [
  { code: 'en', label: textKey('English') },
  { code: 'fr', label: textKey('French') },
  { code: 'de', label: textKey('German') },
  { code: 'es', label: textKey('Spanish') },
  { code: 'pt', label: textKey('Portuguese') },
  { code: 'id', label: textKey('Indonesian') },
  { code: 'jp', label: textKey('Japanese') },
  { code: 'kr', label: textKey('Korean') },
];
