import type { GameCommand } from '#shared/games/catalogue.ts';
import { recordOrEmpty } from '#shared/is-record.ts';

/** One parameter of a command, as the service's catalogue describes it. Labels are texts of that catalogue. */
export interface ManifestField {
  name: string;
  label?: string;
  /** "number", "select", "boolean"; anything else is text. */
  type?: string;
  defaultValue?: string;
  exampleValue?: string;
  minimum?: number;
  maximum?: number;
  step?: number;
  options?: { value: string; label: string }[];
  ui?: { control?: string; suffix?: string };
}

export type CommandValues = Readonly<Record<string, string>>;
type JsonText = string | null | undefined;

/** `undefined` for invalid JSON. */
function readJson(text: JsonText): unknown {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

/** A rule's stored parameters, as strings. */
export function parseParams(raw: JsonText): Record<string, string> {
  return Object.fromEntries(
    Object.entries(recordOrEmpty(readJson(raw))).flatMap(([name, value]) =>
      value == null ? [] : [[name, String(value)]],
    ),
  );
}

type Described = Pick<GameCommand, 'fields'> | null | undefined;

type StoredField = Omit<ManifestField, 'defaultValue'> & { defaultValue?: unknown };

const isField = (field: unknown): field is StoredField =>
  typeof field === 'object' && field !== null && 'name' in field && typeof field.name === 'string';

/** The catalogue may write a default as a number or a boolean; parameters are texts. */
export function commandFields(command: Described): ManifestField[] {
  const fields = readJson(command?.fields);
  if (!Array.isArray(fields)) return [];
  return fields
    .filter(isField)
    .map(({ defaultValue, ...field }) =>
      defaultValue == null ? field : { ...field, defaultValue: String(defaultValue) },
    );
}

/** Own properties only: "constructor" is a legal field name. */
export const paramOf = (values: CommandValues, name: string): string | undefined =>
  Object.hasOwn(values, name) ? values[name] : undefined;

/** What a field's control shows. */
export const fieldValue = (values: CommandValues, { name, defaultValue = '' }: ManifestField): string =>
  paramOf(values, name) ?? defaultValue;

export const commandDefaults = (command: Described): Record<string, string> =>
  Object.fromEntries(
    commandFields(command).flatMap(({ name, defaultValue }) =>
      defaultValue === undefined ? [] : [[name, defaultValue]],
    ),
  );

const storedText = (values: CommandValues): string | null =>
  Object.keys(values).length ? JSON.stringify(values) : null;

/** Serialises a command's parameters: cleared ones are omitted, untouched ones get their default. */
export function normalizeParams(
  commandId: string | null,
  values: CommandValues,
  commands: readonly GameCommand[],
): string | null {
  if (!commandId) return null;
  const command = commands.find(({ id }) => id === commandId);
  if (readJson(command?.fields) === undefined) return storedText(values);
  const entries = commandFields(command).flatMap(({ name, defaultValue }) => {
    const value = paramOf(values, name) ?? defaultValue;
    return value === undefined || value === '' ? [] : [[name, value]];
  });
  return storedText(Object.fromEntries(entries));
}
