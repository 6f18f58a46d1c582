import type { ReactNode } from 'react';
import { Fragment, useSyncExternalStore } from 'react';

/** Every visible text is looked up by its English wording, so English needs no table. */
export const LOCALES = [
  { code: 'en', label: 'English' },
  { code: 'fr', label: 'Français' },
  { code: 'es', label: 'Español' },
  { code: 'de', label: 'Deutsch' },
  { code: 'pt', label: 'Português' },
  { code: 'it', label: 'Italiano' },
  { code: 'ro', label: 'Română' },
  { code: 'ja', label: '日本語' },
  { code: 'ko', label: '한국어' },
] as const;
export type Locale = (typeof LOCALES)[number]['code'];

type Dictionary = Readonly<Record<string, string>>;
type Tables = Partial<Record<Locale, Dictionary>>;
type Params = Record<string, string | number>;

const locales: Tables = {};

let currentLocale: Locale = 'en';
const listeners = new Set<() => void>();
const pluralRules = new Map<Locale, Intl.PluralRules>();

export const getLocale = (): Locale => currentLocale;

export function initI18n(locale: Locale): void {
  currentLocale = locale;
}

export function setLocale(locale: Locale): void {
  if (locale === currentLocale) return;
  currentLocale = locale;
  for (const listener of [...listeners]) listener();
}

export function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const PLACEHOLDER = /\{(\w+)\}/g;

/** One pass, so that a viewer may be called "{count}" or "$&". */
const applyParams = (template: string, params?: Params): string =>
  params
    ? template.replace(PLACEHOLDER, (whole, name: string) =>
        Object.hasOwn(params, name) ? String(params[name]) : whole,
      )
    : template;

function resolve(table: Tables, key: string): string {
  const dictionary = table[currentLocale];
  return dictionary && Object.hasOwn(dictionary, key) ? (dictionary[key] ?? key) : key;
}

export const t = (key: string, params?: Params): string => applyParams(resolve(locales, key), params);

/** Picks the singular or the plural text by the language's own rule, and fills in `{count}`. */
export function tCount(count: number, one: string, other: string, params?: Params): string {
  const rules = pluralRules.get(currentLocale) ?? new Intl.PluralRules(currentLocale);
  pluralRules.set(currentLocale, rules);
  // In some languages 0 is singular, but a text that says "one" without a figure means exactly one.
  const meansExactlyOne = !one.includes('{count}') && other.includes('{count}');
  const singular = meansExactlyOne ? count === 1 : rules.select(count) === 'one';
  return t(singular ? one : other, { count, ...params });
}

export const useLocale = (): Locale => useSyncExternalStore(subscribe, getLocale);

/** `t` for a component, which is drawn again when the language changes. */
export function useT(): typeof t {
  useLocale();
  return t;
}

/** A looked-up text with elements in place of some placeholders. */
export const rich = (text: string, elements: Record<string, ReactNode>): ReactNode =>
  text.split(/(\{\w+\})/).map((piece, index) => {
    const name = piece.slice(1, -1);
    const element = piece.startsWith('{') && Object.hasOwn(elements, name) ? elements[name] : piece;
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never change places.
    return <Fragment key={index}>{element}</Fragment>;
  });
