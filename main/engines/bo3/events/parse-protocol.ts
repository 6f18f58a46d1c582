/*
 * Checks the raw protocol resource and turns it into the typed table that event validation relies
 * on. Parsing goes from the root to the events and then to their arguments, and the first
 * violation throws with the path of the offending field. Unknown fields are refused as well, so a
 * misspelled name can't pass unnoticed. Because nothing is repaired or skipped, a returned
 * protocol has consistent ranges, defaults and targets.
 */
import { isRecord } from '#shared/is-record.ts';

/**
 * The count must match exactly, so adding or removing an event in the resource means changing this
 * number too.
 */
const BLACK_OPS_3_EVENT_COUNT = 108;
/**
 * Equals the number of value places in an event; a fourth argument would have nowhere to go.
 */
const MAX_ARGUMENTS = 3;
const VALID_TARGETS = ['streamer', 'all'] as const;
export type BlackOps3Target = (typeof VALID_TARGETS)[number];

type ArgumentBase = { name: string; label: string; default: number };
/**
 * The two forms are told apart by the presence of "options", here and in the event validation.
 */
export type BlackOps3ProtocolArgument =
  | (ArgumentBase & { options: readonly number[] })
  | (ArgumentBase & { minimum: number; maximum: number; step: number });

export interface BlackOps3ProtocolEvent {
  /** The event's target, whatever the streamer chose. */
  fixedTarget?: BlackOps3Target;
  /**
   * The order matters: values are sent by position, and an ascending order compares the first two.
   */
  arguments: readonly BlackOps3ProtocolArgument[];
  /** The first value may not be greater than the second. */
  argumentOrder?: 'ascending';
}

/** Which events the mod understands, and the whole numbers that each takes. */
export interface BlackOps3RuntimeProtocol {
  protocolVersion: 3;
  defaultTarget: BlackOps3Target;
  events: ReadonlyMap<string, BlackOps3ProtocolEvent>;
}

type Fields = Readonly<Record<string, unknown>>;

/**
 * The return type never lets callers return this where a value is expected, and lets the compiler
 * narrow types after a failed check.
 */
export function invalidProtocol(reason: string): never {
  throw new Error(`Black Ops III runtime protocol resource is invalid: ${reason}`);
}

function fieldsOf(value: unknown, name: string): Fields {
  if (isRecord(value)) return value;
  return invalidProtocol(`${name} must be an object`);
}

function allowOnly(fields: Fields, allowed: readonly string[], name: string): void {
  const unexpected = Object.keys(fields).filter((key) => !allowed.includes(key));
  if (unexpected.length) invalidProtocol(`${name} contains unexpected fields: ${unexpected.join(', ')}`);
}

/**
 * Lower-case letters, digits and underscores, at least one. This also keeps out the bar that
 * separates the fields of an envelope.
 */
const isSafeIdentifier = (value: unknown): value is string =>
  typeof value === 'string' && /^[a-z0-9_]+$/.test(value);

export const isTarget = (value: unknown): value is BlackOps3Target =>
  VALID_TARGETS.some((target) => target === value);

/**
 * Nothing is converted: the string "5", 1.5 and a missing field all fail.
 */
const integer = (value: unknown, name: string): number =>
  Number.isSafeInteger(value) ? (value as number) : invalidProtocol(`${name} must be a safe integer`);

function parseArgument(code: string, position: number, raw: unknown): BlackOps3ProtocolArgument {
  const place = `event ${code}.arguments[${position}]`;
  const fields = fieldsOf(raw, place);
  const { name, label } = fields;
  if (!isSafeIdentifier(name)) return invalidProtocol(`${place}.name is not a safe identifier`);
  // Arguments share one parameter record with the target and the viewer, so such a name would read
  // their text as a number.
  if (name === 'target' || name === 'viewer') invalidProtocol(`${place}.name reuses a reserved parameter`);
  const argument = `event ${code}.${name}`;
  if (typeof label !== 'string' || !label.trim()) {
    return invalidProtocol(`${argument}.label must be a non-empty string`);
  }
  const base = { name, label, default: integer(fields.default, `${argument}.default`) };

  // The presence of the key decides, whatever its value: a null here is an error and not a range.
  // Mixing both forms fails too, since each allows just its own fields.
  if (Object.hasOwn(fields, 'options')) {
    allowOnly(fields, ['name', 'label', 'default', 'options'], place);
    if (!Array.isArray(fields.options) || !fields.options.length) {
      return invalidProtocol(`${argument}.options must be a non-empty array`);
    }
    const options = fields.options.map((option, index) => integer(option, `${argument}.options[${index}]`));
    // The default is used when the streamer gives no value, and then has to pass the same check as
    // a given one.
    if (!options.includes(base.default)) invalidProtocol(`${argument} default is not an option`);
    return { ...base, options };
  }

  allowOnly(fields, ['name', 'label', 'default', 'minimum', 'maximum', 'step'], place);
  const minimum = integer(fields.minimum, `${argument}.minimum`);
  const maximum = integer(fields.maximum, `${argument}.maximum`);
  const step = integer(fields.step, `${argument}.step`);
  if (minimum > maximum) invalidProtocol(`${argument} has an inverted range`);
  if (base.default < minimum || base.default > maximum) {
    invalidProtocol(`${argument} has a default outside its range`);
  }
  // The sign is tested first, because a remainder by 0 is NaN, which would count as valid. With
  // minimum 1 and step 5, a default of 11 passes and 10 is refused. The maximum itself needn't lie
  // on a step.
  if (step <= 0 || (base.default - minimum) % step) {
    invalidProtocol(`${argument} has an invalid step or default`);
  }
  return { ...base, minimum, maximum, step };
}

function parseEvent(code: string, raw: unknown): BlackOps3ProtocolEvent {
  if (!isSafeIdentifier(code)) invalidProtocol(`event code ${JSON.stringify(code)} is not a safe identifier`);
  const event = `event ${code}`;
  const fields = fieldsOf(raw, event);
  allowOnly(fields, ['fixedTarget', 'arguments', 'argumentOrder'], event);
  const { fixedTarget, arguments: definitions, argumentOrder } = fields;
  if (fixedTarget !== undefined && !isTarget(fixedTarget)) {
    return invalidProtocol(`${event}.fixedTarget must be streamer or all`);
  }
  if (!Array.isArray(definitions) || definitions.length > MAX_ARGUMENTS) {
    return invalidProtocol(`${event}.arguments must be an array with at most ${MAX_ARGUMENTS} entries`);
  }
  const parsed: BlackOps3ProtocolArgument[] = [];
  for (const [position, definition] of definitions.entries()) {
    const argument = parseArgument(code, position, definition);
    // Two arguments of one name would both read the same parameter.
    if (parsed.some(({ name }) => name === argument.name)) {
      invalidProtocol(`${event} repeats argument ${argument.name}`);
    }
    parsed.push(argument);
  }
  if (argumentOrder !== undefined) {
    if (argumentOrder !== 'ascending') return invalidProtocol(`${event}.argumentOrder is unsupported`);
    // The comparison needs a first and a second value; a third may follow, but isn't compared.
    if (parsed.length < 2) invalidProtocol(`${event}.argumentOrder requires two arguments`);
  }
  return { fixedTarget, arguments: parsed, argumentOrder };
}

export function parseRuntimeProtocol(value: unknown): BlackOps3RuntimeProtocol {
  const root = fieldsOf(value, 'root');
  allowOnly(root, ['protocolVersion', 'defaultTarget', 'events'], 'root');
  const { protocolVersion, defaultTarget } = root;
  if (protocolVersion !== 3) return invalidProtocol('protocolVersion must be 3');
  if (!isTarget(defaultTarget)) return invalidProtocol('defaultTarget must be streamer or all');
  // Entries are taken before the count is checked, so a wrong total is reported ahead of errors
  // within single events.
  const events = Object.entries(fieldsOf(root.events, 'events'));
  if (events.length !== BLACK_OPS_3_EVENT_COUNT) {
    invalidProtocol(`expected ${BLACK_OPS_3_EVENT_COUNT} events, received ${events.length}`);
  }
  // In a Map, a command such as "constructor" finds nothing, whereas a plain object would yield an
  // inherited member.
  return {
    protocolVersion,
    defaultTarget,
    events: new Map(events.map(([code, event]) => [code, parseEvent(code, event)])),
  };
}
