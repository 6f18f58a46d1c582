import { MINECRAFT_PACK_PROPERTY_KEYS } from '#shared/engine-config/minecraft-pack.ts';

export type PropertyValues = Readonly<Record<string, string | number | boolean>>;

const ESCAPES = new Map([
  ['\\', '\\'],
  ['\n', 'n'],
  ['\r', 'r'],
  ['\t', 't'],
  [' ', ' '],
]);
const UNESCAPES = new Map([...ESCAPES].map(([character, letter]) => [letter, character])).set('f', '\f');

/** The result is plain ASCII, which reads the same in whatever encoding the file has. */
export const escapePropertyValue = (value: string): string =>
  value.replace(
    /^ |\\|[^ -~]/g,
    (unit) => `\\${ESCAPES.get(unit) ?? `u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`}`,
  );

const unescapeProperty = (text: string): string =>
  text.replace(/\\(?:u([0-9a-fA-F]{4})|(.))/g, (_, code: string | undefined, letter: string) =>
    code ? String.fromCharCode(Number.parseInt(code, 16)) : (UNESCAPES.get(letter) ?? letter),
  );

/** A comment, or a line with those that continue it after a backslash. */
const LOGICAL_LINE = /[ \t\f]*[#!].*|(?:\\[\s\S]|[^\\\n])+/g;
const ENTRY = /^[ \t\f]*((?:\\.|[^\\=: \t\f#!])(?:\\.|[^\\=: \t\f])*)[ \t\f]*[=:]?[ \t\f]*(.*)$/s;

const withLineFeeds = (text: string): string => text.replace(/\r\n?/g, '\n');

function entryOf(line: string): { key: string; value: string } | null {
  const [, key, value = ''] = ENTRY.exec(line.replace(/\\\n[ \t\f]*/g, '')) ?? [];
  return key ? { key: unescapeProperty(key), value: unescapeProperty(value) } : null;
}

/** The value as Java reads it: the last line of that key counts, with its escapes resolved. */
export function getServerProperty(text: string, key: string): string | null {
  const entries = (withLineFeeds(text).match(LOGICAL_LINE) ?? []).map(entryOf);
  return entries.findLast((entry) => entry?.key === key)?.value ?? null;
}

/** Changes one key and nothing else. The caller escapes the value. */
export function setServerProperty(text: string, key: string, value: PropertyValues[string]): string {
  const line = `${key}=${value}`;
  const lines = withLineFeeds(text).replace(/[^\n]$/, '$&\n');
  if (getServerProperty(lines, key) === null) return `${lines}${line}\n`;
  return lines.replace(LOGICAL_LINE, (old) => (entryOf(old)?.key === key ? line : old));
}

export const withProperties = (text: string, values: PropertyValues): string =>
  Object.entries(values).reduce((result, [key, value]) => setServerProperty(result, key, value), text);

/** What a pack may set, ready to be written. */
export const packPropertyValues = (properties: PropertyValues = {}): Record<string, string> =>
  Object.fromEntries(
    Object.entries(properties)
      .filter(([key]) => MINECRAFT_PACK_PROPERTY_KEYS.includes(key))
      .map(([key, value]) => [key, escapePropertyValue(String(value))]),
  );

/** A value that the last pack already set is left alone: the streamer may have changed it since. */
export function applyPackProperties(
  text: string,
  next: PropertyValues,
  previous: PropertyValues = {},
): string {
  const news = Object.entries(next).filter(
    ([key, value]) => previous[key] !== value || getServerProperty(text, key) === null,
  );
  return withProperties(text, Object.fromEntries(news));
}
