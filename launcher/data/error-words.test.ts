import { afterEach, expect, test } from 'vitest';
import { locales } from '#launcher/kit/catalogs.ts';
import { initI18n } from '#launcher/kit/text.ts';
import { reasonOf } from './error-words.ts';
import { IpcError } from './ipc-error.ts';

test.each<[unknown, RegExp]>([
  [new IpcError('NETWORK_ERROR', 'No answer within 30 seconds'), /^We can’t reach Kelvori/],
  [new IpcError('FETCH_ERROR', 'Failed to load games list: net::ERR_FAILED'), /^Connection failed/],
  [
    new IpcError('INSTALL_ERROR', 'The mod download was interrupted (net::ERR_FAILED). Try again.'),
    /^The mod download/,
  ],
  [new IpcError('MOD_UNREACHABLE', 'Could not connect to game mod: fetch failed'), /^The game isn’t/],
  [
    new IpcError('INSTALL_ERROR', 'Error: Download failed with status 503'),
    /^The mod download isn't available/,
  ],
  [new IpcError('WEBHOOK_ERROR', 'fetch failed'), /^The game isn’t/],
  [new IpcError('MOD_UNREACHABLE', 'Another game is running in place of A.'), /^Another game/],
  [new IpcError('UNEXPECTED_ERROR', 'Cannot read properties of null'), /^Something went wrong$/],
  [new IpcError('UNEXPECTED_ERROR', 'ENOSPC: no space left on device, write'), /^The disk is full/],
  [new TypeError('x is not a function'), /^Something went wrong$/],
])('the reason for %o', (error, words) => expect(reasonOf(error)).toMatch(words));

afterEach(() => initI18n('en'));

test('the main process’s own words and their reason are translated, the service’s aren’t', () => {
  locales.de = {
    'Could not back up the world: {reason}': 'Welt nicht gesichert: {reason}',
    'The disk is full. Free some space and try again.': 'Die Festplatte ist voll.',
  };
  initI18n('de');
  const message = 'Could not back up the world: The disk is full. Free some space and try again.';
  expect(reasonOf(new IpcError('BACKUP_FAILED', message))).toBe(
    'Welt nicht gesichert: Die Festplatte ist voll.',
  );
  expect(reasonOf(new IpcError('LIMIT', 'You have too many.'))).toBe('You have too many.');
});
