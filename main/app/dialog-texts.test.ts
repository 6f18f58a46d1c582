import { expect, test } from 'vitest';
import type { Locale } from '#shared/locales.ts';
import { textKey } from '#shared/text-key.ts';
import { dialogFor, SOUNDS } from '../service/uploads/pick-file.ts';
import { dialogTranslator, translateChoice } from './dialog-texts.ts';

test('a dialog speaks the language that is chosen when it opens', async () => {
  let language: Locale = 'en';
  const translate = dialogTranslator({ getAppLanguage: () => language });
  expect(await translate(textKey('Cancel'))).toBe('Cancel');
  language = 'de';
  expect(await translate(textKey('Cancel'))).toBe('Abbrechen');
  expect((await translateChoice(dialogFor(SOUNDS), translate)).title).toBe('Audiodatei auswählen');
});
