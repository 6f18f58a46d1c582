import { expect, test } from 'vitest';
import { classifyError } from './error-facts.ts';
import { IpcError } from './ipc-error.ts';

test.each<[unknown, string]>([
  [new IpcError('NETWORK_ERROR', ''), 'net'],
  [new IpcError('SERVER_ERROR', 'network'), 'server'],
  [new IpcError('DB_ERROR', 'network'), 'server'],
  [new IpcError('NOT_FOUND', 'network'), 'bug'],
  [new TypeError('Failed to fetch'), 'net'],
  [new TypeError('Failed to fetch dynamically imported module: a.js'), 'bug'],
  ['net::ERR_NETWORK_CHANGED', 'net'],
  [undefined, 'bug'],
])('%o is a matter of "%s"', (error, kind) => expect(classifyError(error)).toBe(kind));
