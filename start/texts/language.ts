import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import type { Locale } from '#shared/locales.ts';
import { LOCALES } from '#shared/locales.ts';
import type { Kind } from './keys.ts';
import { KINDS } from './keys.ts';

export type Code = Exclude<Locale, 'en'>;
export const CODES = LOCALES.flatMap(({ code }) => (code === 'en' ? [] : [code]));

/** `catalogs/terms/<code>.json` */
export interface Terms {
  /** A key that is a row here has this value, or one of these. */
  glossary: Partial<Record<Kind, Record<string, string | string[]>>>;
  /** The language's words in running text, for whoever translates next. */
  words: Record<string, string>;
  /** Keys whose value reads as in English on purpose. */
  kept: Partial<Record<Kind, string[]>>;
}

export interface Language {
  code: Code;
  terms: Terms;
  /** In the order of the file. */
  values: Record<Kind, Map<string, string>>;
}

export const kindsOf = (code: Code): Kind[] => KINDS.filter((kind) => kind !== 'gifts' || code === 'ja');
export const fileOf = (root: string, folder: Kind | 'terms', code: Code) =>
  join(root, 'catalogs', folder, `${code}.json`);

const readJson = <T>(file: string, otherwise: T): T =>
  existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : otherwise;

export function readLanguage(root: string, code: Code): Language {
  const read = (kind: Kind) => new Map(Object.entries<string>(readJson(fileOf(root, kind, code), {})));
  return {
    code,
    terms: readJson<Terms>(fileOf(root, 'terms', code), { glossary: {}, words: {}, kept: {} }),
    values: { interface: read('interface'), content: read('content'), gifts: read('gifts') },
  };
}

const asJson = (value: unknown) => `${JSON.stringify(value, null, 2)}\n`;

/** By code units, never by a locale; an object itself puts its whole numbers first. */
export const catalogText = (values: Map<string, string>): string =>
  asJson(Object.fromEntries([...values].sort(([a], [b]) => (a < b ? -1 : 1))));

export async function writeLanguage(root: string, { code, terms, values }: Language): Promise<void> {
  for (const kind of kindsOf(code)) {
    const file = fileOf(root, kind, code);
    if (values[kind].size || existsSync(file)) await writeFileAtomic(file, catalogText(values[kind]));
  }
  await writeFileAtomic(fileOf(root, 'terms', code), asJson(terms));
}
