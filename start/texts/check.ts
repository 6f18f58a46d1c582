import { existsSync, readFileSync } from 'node:fs';
import type { Key } from './keys.ts';
import type { Language } from './language.ts';
import { catalogText, fileOf, kindsOf } from './language.ts';
import { brokenRules } from './rules.ts';

export const keysFor = (keys: readonly Key[], { code }: Language): Key[] =>
  keys.filter(({ kind }) => kindsOf(code).includes(kind));

/** Entries that nothing looks up any more. */
export const staleEntries = (keys: readonly Key[], { code, values }: Language) =>
  kindsOf(code).flatMap((kind) => {
    const used = new Set(keys.filter((key) => key.kind === kind).map(({ text }) => text));
    return [...values[kind].keys()].filter((text) => !used.has(text)).map((text) => ({ kind, text }));
  });

/** One line for each fault of a language's entries, with language, key and rule. */
export function faultsOf(keys: readonly Key[], language: Language): string[] {
  const line = ({ kind, text }: Pick<Key, 'kind' | 'text'>, fault: string) =>
    `${language.code} ${kind} "${text}": ${fault}`;
  return [
    ...keysFor(keys, language).flatMap((key) => {
      const value = language.values[key.kind].get(key.text);
      const faults = value === undefined ? ['is missing'] : brokenRules(key, value, language);
      return faults.map((fault) => line(key, fault));
    }),
    ...staleEntries(keys, language).map((entry) => line(entry, 'is no longer used')),
  ];
}

/** Files that weren't written by `merge`: out of order, or with a key twice. */
export const untidyFiles = (root: string, { code, values }: Language): string[] =>
  kindsOf(code).flatMap((kind) => {
    const file = fileOf(root, kind, code);
    const isTidy =
      !existsSync(file) || readFileSync(file, 'utf8').replaceAll('\r', '') === catalogText(values[kind]);
    return isTidy ? [] : [`${code} ${kind}: must be in the order of its keys`];
  });
