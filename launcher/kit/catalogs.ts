/** English texts and their translation into one language. */
export type Dictionary = Readonly<Record<string, string>>;
/** Dictionaries by language. English has none: its texts are the keys. */
export type Tables = Partial<Record<string, Dictionary>>;

/** The application's own texts. */
export const locales: Tables = {};
/** Texts of the service's catalogue: names of commands, fields and options. */
export const catalogLocales: Tables = {};
/** Names of the live platform's gifts. */
export const giftLocales: Tables = {};

const KINDS = [
  ['interface', locales],
  ['content', catalogLocales],
  ['gifts', giftLocales],
] as const;

// One chunk per file, so that only the active language is loaded.
const files = import.meta.glob<Dictionary>('../../catalogs/{interface,content,gifts}/*.json', {
  import: 'default',
});

/** What a language still needs. One without a file stays English. */
const missing = (locale: string) =>
  KINDS.flatMap(([kind, table]) => {
    const load = files[`../../catalogs/${kind}/${locale}.json`];
    return load && !table[locale] ? [{ load, table }] : [];
  });

export const hasCatalogs = (locale: string): boolean => missing(locale).length === 0;

export async function loadCatalogs(locale: string): Promise<void> {
  await Promise.all(
    missing(locale).map(async ({ load, table }) => {
      table[locale] = await load();
    }),
  );
}
