import { normalizeGiftKey } from '#shared/gift-key.ts';
import type { Locale } from '#shared/locales.ts';
import type { StreamWords } from '#shared/stream-words.ts';
import { SOURCE_WORDS } from '#shared/stream-words.ts';
import { bindBlanks } from '#shared/text.ts';
import { fillParams } from '#shared/text-key.ts';

type Dictionary = Readonly<Record<string, string>>;

// One chunk per file: a service whose streamers speak English loads none.
const files = import.meta.glob<Dictionary>('../catalogs/{interface,content,gifts}/*.json', {
  import: 'default',
});
const loaded = new Map<Locale, StreamWords>();

async function lookup(kind: string, language: Locale, keyOf = (text: string) => text) {
  const dictionary = await files[`../catalogs/${kind}/${language}.json`]?.();
  const texts = new Map(
    Object.entries(dictionary ?? {}).map(([key, text]) => [keyOf(key), bindBlanks(text)]),
  );
  return (text: string) => texts.get(keyOf(text)) ?? text;
}

/** `streamWords` can't wait for the dictionaries, so they are loaded before. */
export async function loadStreamWords(language: Locale | undefined): Promise<void> {
  if (!language || loaded.has(language)) return;
  const [text, tCatalog, tGift] = await Promise.all([
    lookup('interface', language),
    lookup('content', language),
    lookup('gifts', language, normalizeGiftKey),
  ]);
  loaded.set(language, { t: (key, params) => fillParams(text(key), params), tCatalog, tGift });
}

/** What the stream pages say; in English until a heartbeat has told the language. */
export const streamWords = (language: Locale | undefined): StreamWords =>
  (language && loaded.get(language)) ?? SOURCE_WORDS;
