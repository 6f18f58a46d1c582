/*
 * Writes failures that reach the process into the log, with the stack cut to 4000 characters; an
 * uncaught exception also saves the log and exits with code 1.
 */
import type { Log } from '#shared/log.ts';

const MAX_STACK = 4000;

interface Dependencies {
  log: Log;
  flushToDiskSync(): void;
  process?: Pick<NodeJS.Process, 'on' | 'exit'>;
}

const asError = (value: unknown): Error => (value instanceof Error ? value : new Error(String(value)));

function recordCrash(log: Log, kind: string, value: unknown): void {
  const { name, message, stack } = asError(value);
  log('error', `${kind}: ${message}`, { name, ...(stack && { stack: stack.slice(0, MAX_STACK) }) });
}

/** A failure that nobody caught ends the process, but not before the log has it. */
export function initCrashHandlers({ log, flushToDiskSync, process: running = process }: Dependencies): void {
  running.on('uncaughtException', (error) => {
    recordCrash(log, 'uncaughtException', error);
    // Has to be synchronous, because the exit doesn't wait for pending writes.
    flushToDiskSync();
    running.exit(1);
  });
  // A rejection is only logged; the process goes on.
  running.on('unhandledRejection', (reason) => recordCrash(log, 'unhandledRejection', reason));
}
