import { useSyncExternalStore } from 'react';
import { normalizeGiftKey } from '#shared/gift-key.ts';
import type { Locale } from '#shared/locales.ts';
import { regionalTag } from '#shared/locales.ts';
import { bindBlanks } from '#shared/text.ts';
import type { Params, Translatable } from '#shared/text-key.ts';
import { fillParams, PLACEHOLDER } from '#shared/text-key.ts';
import type { Tables } from './catalogs.ts';
import { catalogLocales, giftLocales, hasCatalogs, loadCatalogs, locales } from './catalogs.ts';
import { observable, useObservable } from './observable.ts';

export type { Locale } from '#shared/locales.ts';
export { LOCALES } from '#shared/locales.ts';
export type { Params } from '#shared/text-key.ts';

/** Every visible text is looked up by its English wording, so English needs no table. */
let currentLocale: Locale = 'en';
/** The newest choice, while its dictionaries load. */
const wantedLocale = observable<Locale>('en');
let devMode = false;
const listeners = new Set<() => void>();

export const getLocale = (): Locale => currentLocale;
export const getWantedLocale = (): Locale => wantedLocale.get();

/** `dev` turns on warnings about texts that lack a translation or a value. */
export function initI18n(locale: Locale, dev = false): void {
  currentLocale = locale;
  wantedLocale.set(locale);
  devMode = dev;
  lookups = freshLookups();
}

/** Switches once the dictionaries have loaded, so that English never flashes in between. If one fails, all is English. */
export function setLocale(locale: Locale): void {
  wantedLocale.set(locale);
  if (hasCatalogs(locale)) return change(locale);
  void loadCatalogs(locale)
    .catch((error: unknown) => console.error(`The translation "${locale}" didn't load`, error))
    .then(() => locale === wantedLocale.get() && setLocale(hasCatalogs(locale) ? locale : 'en'));
}

function change(locale: Locale): void {
  if (locale === currentLocale) return;
  currentLocale = locale;
  notify();
}

export function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function notify(): void {
  lookups = freshLookups();
  for (const listener of [...listeners]) listener();
}

/** `scope` is only used in the warning. */
function resolveTemplate(table: Tables, locale: Locale, key: string, scope: string): string {
  if (locale === 'en') return key;
  const dictionary = table[locale];
  // The catalogs have plain blanks only.
  if (dictionary && Object.hasOwn(dictionary, key)) return bindBlanks(dictionary[key] ?? key);
  if (devMode) console.warn(`[i18n] Missing ${locale} ${scope}translation for "${key}"`);
  return key;
}

function applyParams(template: string, key: string, params?: Params): string {
  if (!params) return template;
  const text = fillParams(template, params);
  // Braces may also come from a value, such as a webhook's "{nickname}".
  if (devMode && [...template.matchAll(PLACEHOLDER)].some(([, name = '']) => !Object.hasOwn(params, name)))
    console.warn(`[i18n] Unreplaced placeholder in "${key}": ${text}`);
  return text;
}

export const translate = (locale: Locale, key: string, params?: Params): string =>
  applyParams(resolveTemplate(locales, locale, key, ''), key, params);
const translateCatalog = (locale: Locale, key: string, params?: Params): string =>
  applyParams(resolveTemplate(catalogLocales, locale, key, 'catalog '), key, params);

export const t = <K extends string>(key: Translatable<K>, params?: Params): string =>
  translate(currentLocale, key, params);
export const tCatalog = (key: string, params?: Params): string =>
  translateCatalog(currentLocale, key, params);

/** For a function that is handed the lookup: the parameter keeps the name `t` or `tCatalog`. */
export type Translate = typeof t;
export type TranslateCatalog = typeof tCatalog;

const pluralRules = new Map<Locale, Intl.PluralRules>();

/** Picks the singular or the plural text by the language's own rule, and fills in `{count}`. */
export function tCount<One extends string, Other extends string>(
  count: number,
  one: Translatable<One>,
  other: Translatable<Other>,
  params?: Params,
): string {
  const rules = pluralRules.get(currentLocale) ?? new Intl.PluralRules(regionalTag(currentLocale));
  pluralRules.set(currentLocale, rules);
  // In some languages 0 is singular, but a text that says "one" without a figure means exactly one.
  const meansExactlyOne = !one.includes('{count}') && other.includes('{count}');
  const singular = meansExactlyOne ? count === 1 : rules.select(count) === 'one';
  return translate(currentLocale, singular ? one : other, { count, ...params });
}

const giftIndexCache = new Map<Locale, Map<string, string>>();

function translateGift(locale: Locale, name: string): string {
  const dictionary = locale === 'en' ? undefined : giftLocales[locale];
  if (!dictionary) return name;
  let index = giftIndexCache.get(locale);
  if (!index) {
    index = new Map(Object.entries(dictionary).map(([key, value]) => [normalizeGiftKey(key), value]));
    giftIndexCache.set(locale, index);
  }
  return index.get(normalizeGiftKey(name)) ?? name;
}

export const tGift = (name: string): string => translateGift(currentLocale, name);

/** New function identities after each change, so that memos that depend on them recompute. */
const freshLookups = () => ({
  t: <K extends string>(key: Translatable<K>, params?: Params) => t<K>(key, params),
  tCatalog: (key: string, params?: Params) => tCatalog(key, params),
  tGift: (name: string) => tGift(name),
});
let lookups = freshLookups();
const useLookups = () => useSyncExternalStore(subscribe, () => lookups);

export const useLocale = (): Locale => useSyncExternalStore(subscribe, getLocale);
/** For a picker: while a language loads, the one before it can be chosen again. */
export const useWantedLocale = (): Locale => useObservable(wantedLocale);
/** `t` for a component, which renders again when the language changes. */
export const useT = (): typeof t => useLookups().t;
export const useTCatalog = (): typeof tCatalog => useLookups().tCatalog;
export const useTGift = (): typeof tGift => useLookups().tGift;
