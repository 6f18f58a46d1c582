import type { CommandParams } from './signature.ts';

type FieldDefinition = { name: string; defaultValue?: string };

/** Adds the defaults of the command's fields to what the streamer left out. An empty value stays empty. */
export function mergeCommandParams(
  { fields }: { fields?: string | null },
  params: CommandParams | null | undefined,
): CommandParams | null {
  let merged: CommandParams | null = params ? { ...params } : null;
  if (!fields) return merged;
  try {
    for (const { name, defaultValue } of JSON.parse(fields) as FieldDefinition[]) {
      if (typeof defaultValue !== 'string' || !defaultValue) continue;
      if (!merged || !Object.hasOwn(merged, name)) merged = { ...merged, [name]: defaultValue };
    }
  } catch {
    // An invalid definition has no defaults; those found before it are kept.
  }
  return merged;
}

/** The parameters that a rule stores as JSON text. */
export function parseCommandParams(raw: string | null | undefined): CommandParams | null {
  if (!raw) return null;
  try {
    const value = JSON.parse(raw);
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : null;
  } catch {
    return null;
  }
}
