/*
 * Checks the order in which consoleKind weighs its inputs, each row being a small change to one
 * baseline.
 */
import { expect, test } from 'vitest';
import type { ConsoleInputs } from './console-kind.ts';
import { consoleKind } from './console-kind.ts';

/**
 * Unchanged, this gives 'off': disconnected, with the game picked, a handle set and no error.
 */
const READY: ConsoleInputs = {
  state: 'disconnected',
  isConnecting: false,
  isEnding: false,
  error: null,
  gameId: 'a',
  routedId: null,
  liveGameId: 'a',
  handle: '@mira',
};

// Rows with two overrides settle which one wins, such as 'notPicked' over a missing handle.
test.each<[Partial<ConsoleInputs>, string]>([
  [{ routedId: 'a' }, 'off'],
  [{ isEnding: true }, 'off'],
  [{ error: 'Offline' }, 'error'],
  [{ error: 'Offline', handle: null }, 'noHandle'],
  [{ liveGameId: 'b', handle: null }, 'notPicked'],
  [{ liveGameId: 'b', isConnecting: true }, 'connecting'],
  [{ state: 'connected' }, 'unrouted'],
  [{ state: 'connected', routedId: 'b' }, 'elsewhere'],
  [{ state: 'connected', routedId: 'a' }, 'live'],
  [{ state: 'reconnecting', isConnecting: true }, 'reconnecting'],
  [{ state: 'reconnecting', isEnding: true }, 'ending'],
])('%o is "%s"', (inputs, kind) => expect(consoleKind({ ...READY, ...inputs })).toBe(kind));
