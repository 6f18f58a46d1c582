import { expect, test } from 'vitest';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { t } from '#launcher/kit/text.ts';
import { setupIpcErrorMessage } from './setup-error.ts';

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
