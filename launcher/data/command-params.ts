import type { GameCommand } from '#shared/games/catalogue.ts';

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

/** `undefined` for what isn't JSON. */
function readJson(text: JsonText): unknown {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

/** The parameters that a rule stores, as texts. */
export function parseParams(raw: JsonText): Record<string, string> {
  const values = readJson(raw);
  if (typeof values !== 'object' || values === null || Array.isArray(values)) return {};
  return Object.fromEntries(
    Object.entries(values).flatMap(([name, value]) => (value == null ? [] : [[name, String(value)]])),
  );
}

/** The keys that a rule stores: as written for people to read, in lower case to be pressed. */
export function parseKeys(raw: JsonText, { keepsCase = false } = {}): string[] {
  const keys = readJson(raw);
  if (!Array.isArray(keys)) return [];
  return keys.map((key) => (keepsCase ? String(key) : String(key).toLowerCase()));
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

/** Fields may be called like members that every object has. */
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

/** What is stored of a command's parameters: an emptied one is left out, one that was never touched has its default. */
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
