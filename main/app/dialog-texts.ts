import type { FileChoice } from '#runtime/runtime.ts';
import type { Locale } from '#shared/locales.ts';
import type { TextKey } from '#shared/text-key.ts';

type Dictionary = Readonly<Record<string, string>>;

// One chunk per file, so that only the chosen language is read.
const files = import.meta.glob<Dictionary>('../../catalogs/interface/*.json', { import: 'default' });

export type TranslateDialog = (text: TextKey) => Promise<string>;

/** For the system's own dialogs: the window translates everything else that the main process says. */
export const dialogTranslator =
  (settings: { getAppLanguage(): Locale }): TranslateDialog =>
  async (text) => {
    const dictionary = await files[`../../catalogs/interface/${settings.getAppLanguage()}.json`]?.();
    return dictionary?.[text] ?? text;
  };

/** The choice with its title and the names of its filters, which are text keys, in the streamer's language. */
export async function translateChoice(choice: FileChoice, translate: TranslateDialog): Promise<FileChoice> {
  const say = (text: string) => translate(text as TextKey);
  const filters = choice.filters?.map(async ({ name, extensions }) => ({
    name: await say(name),
    extensions,
  }));
  return {
    ...choice,
    title: await say(choice.title),
    filters: filters && (await Promise.all(filters)),
  };
}
