/*
 * Checks that setup errors reach the user without network jargon. The first test feeds in refusals
 * with an HTTP status and expects plain words back; the second repeats the check for a network
 * error code in each supported language.
 */
import { afterEach, expect, test } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { loadCatalogs } from '#launcher/kit/catalogs.ts';
import { initI18n, LOCALES, t } from '#launcher/kit/text.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { setupIpcErrorMessage } from './setup-error.ts';

// The first two messages say nothing but the status, so the whole text is replaced. In the last
// two the status sits inside a useful sentence, and only the part from the dash up to the full
// stop is cut.
test.each([
  ['Error: host.example returned 503', /^The mod loader's download isn't available/],
  ['Error: ScriptHookV download failed: HTTP 403', /^The mod loader's download isn't available/],
  ["Couldn't download it — host.example returned 503. Try again.", /^Couldn't download it\. Try again\.$/],
  [
    "Couldn't download it — Download failed with status 404. Try again.",
    /^Couldn't download it\. Try again\.$/,
  ],
])('a refusal is told without its status: %s', (message, words) => {
  expect(setupIpcErrorMessage(new IpcError('DEP_INSTALL_ERROR', message), t, '')).toMatch(words);
});

// The language is shared by the whole module, so without this reset one test's language would
// carry over into the next.
afterEach(() => initI18n('en'));

test.each(LOCALES)('nor does a network error show through in $label', async ({ code }) => {
  await loadCatalogs(code);
  initI18n(code);
  for (const text of [LOADER_FAILURES.ue4ssNotLoaded, LOADER_FAILURES.chaosModNotLoaded]) {
    const error = new IpcError('DEP_INSTALL_ERROR', fillParams(text, { reason: 'net::ERR_FAILED' }));
    expect(setupIpcErrorMessage(error, t, '')).not.toContain('net::');
  }
});
