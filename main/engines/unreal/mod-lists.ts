/** UE4SS's two lists of mods, as texts. Whatever else they hold belongs to the streamer. */

const BUILT_IN_COMMENT = '; Built-in keybinds';
const ENTRY = /^(\s*)([^;\s].*?)(\s*:\s*)(\d+)(\s*)$/;

const eolOf = (text: string): string => (text.includes('\r\n') ? '\r\n' : '\n');
const linesOf = (text: string): string[] => text.split(/\r?\n/);
const nameIn = (line: string): string | undefined => ENTRY.exec(line)?.[2];
const withNumber = (line: string, number: string): string =>
  line.replace(ENTRY, (_, start, name, colon, __, end) => start + name + colon + number + end);

/** Each mod of "mods.txt" with its number, by its whole name. */
export const readModsTxt = (text: string): Map<string, string> =>
  new Map(
    linesOf(text).flatMap((line) => {
      const [, , name, , number] = ENTRY.exec(line) ?? [];
      return name && number ? [[name, number]] : [];
    }),
  );

/** Present entries get the new number; the others come before the built-in ones, which have to be the last. */
export function setInModsTxt(text: string, entries: ReadonlyMap<string, string>): string {
  const eol = eolOf(text);
  const lines = linesOf(text).map((line) => {
    const number = entries.get(nameIn(line) ?? '');
    return number === undefined ? line : withNumber(line, number);
  });
  const present = readModsTxt(text);
  const missing = [...entries].filter(([name]) => !present.has(name));
  const changed = lines.join(eol);
  if (!missing.length) return changed;
  const added = missing.map(([name, number]) => `${name} : ${number}`).join(eol);
  const comment = changed.indexOf(BUILT_IN_COMMENT);
  return comment < 0
    ? `${changed}${eol}${added}${eol}`
    : changed.slice(0, comment) + added + eol + eol + changed.slice(comment);
}

/** Also removes the empty line that came with the entry. */
export function removeFromModsTxt(text: string, name: string): string {
  const lines = linesOf(text);
  for (let at = lines.length - 1; at >= 0; at--) {
    if (nameIn(lines[at] ?? '') !== name) continue;
    const isEmpty = (index: number) => lines[index]?.trim() === '';
    const isLast = at + 2 >= lines.length;
    if (!isLast && isEmpty(at + 1)) lines.splice(at, 2);
    else if (isLast && isEmpty(at - 1)) lines.splice(at - 1, 2);
    else lines.splice(at, 1);
  }
  return lines.join(eolOf(text));
}

type ListedMod = { mod_name: string; mod_enabled?: unknown };
const isListedMod = (value: unknown): value is ListedMod =>
  typeof value === 'object' && value !== null && typeof (value as ListedMod).mod_name === 'string';

/** Null for a file that is no list. */
function parseModsJson(text: string): unknown[] | null {
  try {
    const value: unknown = JSON.parse(text);
    return Array.isArray(value) ? value : null;
  } catch {
    return null;
  }
}

/** Each mod of "mods.json" with whether it is on. */
export const readModsJson = (text: string): Map<string, boolean> =>
  new Map(
    (parseModsJson(text) ?? []).filter(isListedMod).map((mod) => [mod.mod_name, mod.mod_enabled !== false]),
  );

/** Returns the text unchanged, formatting included, when there is nothing to change. */
export function setInModsJson(text: string, entries: ReadonlyMap<string, boolean>): string {
  const list = parseModsJson(text);
  if (!list) return text;
  const present = readModsJson(text);
  const missing = [...entries].filter(([name]) => !present.has(name));
  let hasChanged = missing.length > 0;
  const changed = list.map((mod) => {
    const enabled = isListedMod(mod) ? entries.get(mod.mod_name) : undefined;
    if (!isListedMod(mod) || enabled === undefined || mod.mod_enabled === enabled) return mod;
    hasChanged = true;
    return { ...mod, mod_enabled: enabled };
  });
  const added = missing.map(([mod_name, mod_enabled]) => ({ mod_name, mod_enabled }));
  return hasChanged ? JSON.stringify([...changed, ...added], null, 4) : text;
}

export function removeFromModsJson(text: string, name: string): string {
  const list = parseModsJson(text);
  const left = list?.filter((mod) => !isListedMod(mod) || mod.mod_name !== name);
  return list && left && left.length < list.length ? JSON.stringify(left, null, 4) : text;
}
