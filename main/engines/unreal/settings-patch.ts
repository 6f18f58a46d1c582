import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';

type Patch = Readonly<Record<string, string>>;

const SETTING = /^(\s*)([A-Za-z0-9_]+)(\s*=\s*)/;

/** Overrides values in UE4SS's settings, in whatever section their keys are. A missing key is never added. */
export function applySettingsPatch(text: string, patch: Patch): { text: string; unapplied: string[] } {
  const values = new Map(Object.entries(patch));
  const applied = new Set<string>();
  const lines = text.split(/\r?\n/).map((line) => {
    const [, start = '', key = '', equals = ''] = SETTING.exec(line) ?? [];
    const value = values.get(key);
    if (value === undefined) return line;
    applied.add(key);
    return start + key + equals + value;
  });
  return { text: lines.join('\n'), unapplied: [...values.keys()].filter((key) => !applied.has(key)) };
}

/** Some stores' builds don't run without certain settings. */
export function failOnUnappliedRequiredKeys(
  unapplied: readonly string[],
  required: ReadonlySet<string>,
  reason: string,
): void {
  const keys = unapplied.filter((key) => required.has(key));
  if (!keys.length) return;
  throw new Error(fillParams(LOADER_FAILURES.ue4ssSettings, { keys: keys.join(', '), reason }));
}
