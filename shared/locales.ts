interface LocaleRow {
  code: string;
  label: string;
  /** The country whose gift list its speakers are offered first. */
  giftRegion: string | null;
  /** A noun is written alike in singular and plural. */
  hasOneForm: boolean;
}

/** The languages of the interface, in the order of the language pickers. */
export const LOCALES = [
  { code: 'en', label: 'English', giftRegion: null, hasOneForm: false },
  { code: 'fr', label: 'Français', giftRegion: 'fr', hasOneForm: false },
  { code: 'es', label: 'Español', giftRegion: 'es', hasOneForm: false },
  { code: 'de', label: 'Deutsch', giftRegion: 'de', hasOneForm: false },
  { code: 'pt', label: 'Português', giftRegion: 'pt', hasOneForm: false },
  { code: 'it', label: 'Italiano', giftRegion: 'it', hasOneForm: false },
  { code: 'ro', label: 'Română', giftRegion: 'ro', hasOneForm: false },
  { code: 'ja', label: '日本語', giftRegion: 'jp', hasOneForm: true },
  { code: 'ko', label: '한국어', giftRegion: null, hasOneForm: true },
] as const satisfies readonly LocaleRow[];

export type Locale = (typeof LOCALES)[number]['code'];

/** For `Intl`, where names, numbers and plurals differ: its plain "pt" is Brazilian, and the texts are European. */
export const regionalTag = (locale: string): string => (locale === 'pt' ? 'pt-PT' : locale);

export const isLocale = (value: unknown): value is Locale => LOCALES.some(({ code }) => code === value);
