/** The one entry of a Godot override file that starts the mod. Everything else in the file belongs to the streamer. */

type Line = { text: string; isHeader: boolean; isAutoload: boolean };

const eolOf = (text: string): string => (text.includes('\r\n') ? '\r\n' : '\n');
const isSection = (line: string): boolean => /^\s*\[.*\]\s*$/.test(line);
const isAutoloadHeader = (line: string): boolean => line.trim().toLowerCase() === '[autoload]';
const entryName = (line: string): string | undefined => /^\s*([A-Za-z_][A-Za-z0-9_]*)\s*=/.exec(line)?.[1];
const isBlank = (line: string): boolean => line.trim() === '';

/** Each line with whether it stands in an autoload section; there may be several. */
function linesOf(text: string): Line[] {
  let isAutoload = false;
  return text.split(/\r?\n/).map((line) => {
    const isHeader = isSection(line);
    if (isHeader) isAutoload = isAutoloadHeader(line);
    return { text: line, isHeader, isAutoload };
  });
}

const isEntry = (line: Line, name: string | undefined): boolean =>
  line.isAutoload && name !== undefined && entryName(line.text) === name;

/** An entry of this name with another value counts as not registered. */
export function hasAutoloadLine(text: string, line: string): boolean {
  const entry = linesOf(text).find((other) => isEntry(other, entryName(line)));
  return entry?.text.trim() === line;
}

export function addAutoloadLine(text: string, line: string): string {
  const name = entryName(line);
  if (!name) throw new Error(`not an autoload line: ${line}`);
  const eol = eolOf(text);
  const lines = linesOf(text);
  const present = lines.findIndex((other) => isEntry(other, name));
  const header = lines.findIndex(({ text: other }) => isAutoloadHeader(other));
  const texts = lines.map((other) => other.text);
  if (present >= 0) return texts.with(present, line).join(eol);
  if (header >= 0) return texts.toSpliced(header + 1, 0, line).join(eol);
  const start = text.replace(/[\r\n]+$/, '');
  return `${start}${start && eol + eol}[autoload]${eol}${line}${eol}`;
}

/** Drops autoload sections that hold nothing, with the blank lines around them. */
function withoutEmptySections(lines: readonly Line[]): string[] {
  const kept: string[] = [];
  for (let index = 0; index < lines.length; index++) {
    const { text, isHeader, isAutoload } = lines[index] as Line;
    const next = lines.findIndex((line, other) => other > index && !isBlank(line.text));
    const isEmpty = isHeader && isAutoload && (next < 0 || lines[next]?.isHeader);
    if (!isEmpty) {
      kept.push(text);
      continue;
    }
    while (kept.length && isBlank(kept.at(-1) as string)) kept.pop();
    if (next < 0) break;
    if (kept.length) kept.push('');
    index = next - 1;
  }
  return kept;
}

export function removeAutoloadLine(text: string, name: string): string {
  const eol = eolOf(text);
  const rest = withoutEmptySections(linesOf(text).filter((line) => !isEntry(line, name))).join(eol);
  return text.endsWith('\n') && !rest.endsWith('\n') ? rest + eol : rest;
}
