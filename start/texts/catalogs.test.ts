import { join } from 'node:path';
import { expect, test } from 'vitest';
import { faultsOf, untidyFiles } from './check.ts';
import { collectKeys } from './keys.ts';
import { CODES, readLanguage } from './language.ts';

/** Their missing keys are excused, and nothing else. */
const UNFINISHED: readonly string[] = ['fr', 'es', 'de', 'pt', 'it', 'ro', 'ja', 'ko'];

const root = join(import.meta.dirname, '../..');
const { keys, problems } = collectKeys(root);

test('every key can be collected', () => expect(problems).toEqual([]));

test.each(CODES)('the catalogs of "%s" are whole and sound (catalogs/README.md says what to do)', (code) => {
  const language = readLanguage(root, code);
  const faults = [...faultsOf(keys, language), ...untidyFiles(root, language)];
  expect(faults.filter((fault) => !(UNFINISHED.includes(code) && fault.endsWith(': is missing')))).toEqual(
    [],
  );
});
