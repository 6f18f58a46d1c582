/*
 * Supplies the parsed protocol to the event code, reading the file synchronously at the first
 * request.
 */
import { readFileSync } from 'node:fs';
import { errorText } from '#shared/result.ts';
import { runtimeResource } from '../resources.ts';
import type { BlackOps3RuntimeProtocol } from './parse-protocol.ts';
import { invalidProtocol, parseRuntimeProtocol } from './parse-protocol.ts';

export const runtimeProtocolPath = (): string => runtimeResource('black-ops-3-runtime-protocol.json');

function readProtocolFile(path: string): unknown {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    return invalidProtocol(`could not read ${path}: ${errorText(error)}`);
  }
}

let held: BlackOps3RuntimeProtocol | null = null;

/** Cached after the first read; an invalid file is read again at the next event. */
export function runtimeProtocol(): BlackOps3RuntimeProtocol {
  // The assignment happens only when parsing returns, so a throw leaves null behind. Once a
  // protocol is held, later changes to the file go unnoticed until the process restarts.
  held ??= parseRuntimeProtocol(readProtocolFile(runtimeProtocolPath()));
  return held;
}
