import type { BannerWords } from '#shared/banner/banner-item.ts';
import { normalizeGiftKey } from '#shared/gift-key.ts';
import type { Locale } from '#shared/locales.ts';
import { bindBlanks } from '#shared/text.ts';

type Dictionary = Readonly<Record<string, string>>;

// One chunk per file: a service whose streamers speak English loads none.
const files = import.meta.glob<Dictionary>('../catalogs/{interface,content,gifts}/*.json', {
  import: 'default',
});
const loaded = new Map<Locale, BannerWords>();

async function lookup(kind: string, language: Locale, keyOf = (text: string) => text) {
  const dictionary = await files[`../catalogs/${kind}/${language}.json`]?.();
  const texts = new Map(
    Object.entries(dictionary ?? {}).map(([key, text]) => [keyOf(key), bindBlanks(text)]),
  );
  return (text: string) => texts.get(keyOf(text)) ?? text;
}

/** `bannerWords` can't wait for the dictionaries, so they are loaded before. */
export async function loadBannerWords(language: Locale | undefined): Promise<void> {
  if (!language || loaded.has(language)) return;
  const [t, tCatalog, tGift] = await Promise.all([
    lookup('interface', language),
    lookup('content', language),
    lookup('gifts', language, normalizeGiftKey),
  ]);
  loaded.set(language, { t, tCatalog, tGift });
}

/** The words of the banner's cards; English ones until a heartbeat has told the language. */
export const bannerWords = (language: Locale | undefined): BannerWords | undefined =>
  language && loaded.get(language);
