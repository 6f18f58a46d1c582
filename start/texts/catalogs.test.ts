import { join } from 'node:path';
import { expect, test } from 'vitest';
import { faultsOf, untidyFiles } from './check.ts';
import { collectKeys } from './keys.ts';
import { CODES, readLanguage } from './language.ts';

const root = join(import.meta.dirname, '../..');
const { keys, problems } = collectKeys(root);

test('every key can be collected', () => expect(problems).toEqual([]));

test.each(CODES)('the catalogs of "%s" are whole and sound (catalogs/README.md says what to do)', (code) => {
  const language = readLanguage(root, code);
  expect([...faultsOf(keys, language), ...untidyFiles(root, language)]).toEqual([]);
});
