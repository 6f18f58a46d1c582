/*
 * Turns a command and its text parameters into an event that the envelope serializer can write.
 * The command is looked up in the runtime protocol, which supplies the target rule, the argument
 * limits and the defaults. The dispatch queue validates before it draws a sequence number, so an
 * error thrown here costs none.
 */
import type { CommandParams } from '../../../mods/transport/signature.ts';
import { sanitizeBlackOps3Viewer } from './envelope.ts';
import type { BlackOps3ProtocolArgument, BlackOps3Target } from './parse-protocol.ts';
import { isTarget } from './parse-protocol.ts';
import { runtimeProtocol } from './runtime-protocol.ts';

/** One command, checked against what the mod understands. */
export interface BlackOps3Event {
  command: string;
  target: BlackOps3Target;
  /** In the protocol's order; 0 where the event has no argument. */
  values: readonly [number, number, number];
  viewer: string;
}

/**
 * Missing or blank text gives the fallback, while "0" is a non-empty string and counts as a value.
 * Text such as "1.5", "1e3" or "+2" is refused.
 */
function parseInteger(text: string | undefined, fallback: number, label: string): number {
  const digits = text?.trim();
  if (!digits) return fallback;
  if (!/^-?\d+$/.test(digits)) throw new Error(`${label} must be a whole number.`);
  const value = Number(digits);
  if (!Number.isSafeInteger(value)) throw new Error(`${label} is outside the supported number range.`);
  return value;
}

function readArgument(argument: BlackOps3ProtocolArgument, params: CommandParams): number {
  const { name, label } = argument;
  const value = parseInteger(params[name], argument.default, label);
  if ('options' in argument) {
    if (!argument.options.includes(value)) throw new Error(`${label} is not one of the available choices.`);
    return value;
  }
  const { minimum, maximum, step } = argument;
  if (value < minimum || value > maximum) {
    throw new Error(`${label} must be between ${minimum} and ${maximum}.`);
  }
  // Steps count from the minimum, not from 0: with minimum 1 and step 5, 6 passes, but 10 leaves 4
  // and is refused.
  if ((value - minimum) % step) throw new Error(`${label} must use increments of ${step}.`);
  return value;
}

/** Throws with a message for the streamer. */
export function validateBlackOps3Event(command: string, params: CommandParams = {}): BlackOps3Event {
  const { events, defaultTarget } = runtimeProtocol();
  const event = events.get(command);
  if (!event) throw new Error(`Unknown Black Ops III Zombies event: ${command}`);
  // A fixed target wins over the parameter. An empty parameter doesn't fall back to the default;
  // it fails the next check.
  const target = event.fixedTarget ?? params.target ?? defaultTarget;
  if (!isTarget(target)) throw new Error('Target must be either streamer or all players.');
  // The protocol parser allows at most three arguments, so this drops none.
  const [first = 0, second = 0, third = 0] = event.arguments.map((argument) =>
    readArgument(argument, params),
  );
  if (event.argumentOrder === 'ascending' && first > second) {
    throw new Error('The lowest value cannot be higher than the highest value.');
  }
  return {
    command,
    target,
    values: [first, second, third],
    viewer: sanitizeBlackOps3Viewer(params.viewer),
  };
}
