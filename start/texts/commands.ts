import { readFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { faultsOf, keysFor, staleEntries } from './check.ts';
import type { Key } from './keys.ts';
import { collectKeys } from './keys.ts';
import type { Language } from './language.ts';
import { CODES, readLanguage, writeLanguage } from './language.ts';
import { mergeLines, tidyKept } from './merge.ts';

const NEXT_COUNT = 150;
const OTHER_PLACES = 3;

const USAGE = `npm run texts -- COMMAND
  status              what each language has, and the batches
  next CODE [BATCH]   keys that the language lacks
  show CODE [BATCH]   keys with their values
  merge CODE FILE     takes lines of "id value"; "id! value" keeps a text as in English
  check CODE          what npm test would find
  prune               drops the keys that nothing uses any more
  indirect            lookups whose key isn't written at the call`;

const isSource = ({ kind }: Key) => kind === 'interface';
const withoutLine = (place: string) => place.replace(/:\d+$/, '');
const shortPlace = (place: string) => `${basename(dirname(place))}/${basename(withoutLine(place))}`;

/** Under a heading for each source file, or for each game. */
function print(keys: readonly Key[], { values }: Language): void {
  let lastHeading = '';
  for (const key of keys) {
    const [place = '', ...others] = key.places;
    const heading = isSource(key) ? withoutLine(place) : `${key.kind}: ${key.batch}`;
    if (heading !== lastHeading) console.log(`# ${heading}`);
    lastHeading = heading;

    const elsewhere = [...new Set(others.map(shortPlace))].filter((other) => other !== shortPlace(place));
    const notes = isSource(key)
      ? [
          key.plural && `${key.plural.form === 'one' ? 'singular' : 'plural'} to "${key.plural.partner}"`,
          key.plural && key.standsAlone && 'also alone',
          elsewhere.length > 0 && `also ${elsewhere.slice(0, OTHER_PLACES).join(', ')}`,
          elsewhere.length > OTHER_PLACES && `${elsewhere.length - OTHER_PLACES} more`,
        ]
      : [...new Set(key.places.map((entry) => entry.split(': ')[1]))];
    const note = notes.filter(Boolean).join('; ');
    const value = values[key.kind].get(key.text);
    console.log(`${key.id} ${key.text}${value ? `  ⇒ ${value}` : ''}${note && `  ⟨${note}⟩`}`);
  }
}

const lacking = (keys: readonly Key[], language: Language) =>
  keysFor(keys, language).filter(({ kind, text }) => !language.values[kind].has(text));

function printStatus(keys: readonly Key[], languages: Language[]): void {
  const sizes = new Map<string, number>();
  for (const { batch } of keys) sizes.set(batch, (sizes.get(batch) ?? 0) + 1);
  console.log([...sizes].map(([batch, size]) => `${batch} ${size}`).join(', '));
  for (const language of languages) {
    const missing = lacking(keys, language).length;
    const kept = Object.values(language.terms.kept).flat().length;
    console.log(
      `${language.code}: ${keysFor(keys, language).length - missing} values, ${kept} kept, ${missing} missing`,
    );
  }
}

/** Returns the exit code. */
export async function run(root: string, [command, code, argument]: string[]): Promise<number> {
  const { keys, indirect, problems } = collectKeys(root);
  const languages = CODES.map((each) => readLanguage(root, each));
  const language = languages.find((each) => each.code === code);
  const inBatch = (list: readonly Key[]) => list.filter(({ batch }) => !argument || batch === argument);
  const faults = [...problems];

  if (command === 'status') printStatus(keys, languages);
  else if (command === 'indirect') console.log(indirect.join('\n'));
  else if (command === 'prune') {
    // A file that couldn't be read whole would lose its translations.
    for (const each of problems.length ? [] : languages) {
      for (const { kind, text } of staleEntries(keys, each)) each.values[kind].delete(text);
      tidyKept(each);
      await writeLanguage(root, each);
    }
  } else if (command === 'next' && language) {
    const open = inBatch(lacking(keys, language));
    print(open.slice(0, NEXT_COUNT), language);
    console.log(`# ${Math.max(0, open.length - NEXT_COUNT)} more`);
  } else if (command === 'show' && language) print(inBatch(keysFor(keys, language)), language);
  else if (command === 'check' && language) faults.push(...faultsOf(keys, language));
  else if (command === 'merge' && language && argument) {
    const { written, refused } = mergeLines(
      keysFor(keys, language),
      language,
      readFileSync(argument, 'utf8'),
    );
    await writeLanguage(root, language);
    console.log(`${written} written, ${refused.length} refused`);
    faults.push(...refused);
  } else faults.push(USAGE);

  for (const fault of faults) console.error(fault);
  return faults.length ? 1 : 0;
}
