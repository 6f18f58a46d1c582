/*
 * Tests the comparison of two versions, then the reading of the version file through a fake fetch.
 * Failed requests and a file without a version must all end as "nothing new", never as an error.
 */
import { expect, test } from 'vitest';
import { createUpdateCheck, isNewerVersion } from './update-check.ts';

// '1.10.0' is newer than '1.9.9' because 10 and 9 are compared as numbers. '1.2' counts as 1.2.0,
// so '1.2.1-beta.1' is newer.
test.each([
  ['1.10.0', '1.9.9', true],
  ['1.2.1-beta.1', '1.2', true],
  ['1.2', '1.2.0', false],
  ['1.2.3-beta.4', '1.2.3', false],
  ['1.2.3.9', '1.2.3', false],
  ['2.0.0', '10.0.0', false],
  ['v2.0.0', '1.0.0', false],
])('%s against %s: %s', (latest, current, expected) => {
  expect(isNewerVersion(latest, current)).toBe(expected);
});

const nothingNew = {
  updateAvailable: false,
  latestVersion: '1.4.0',
  currentVersion: '1.4.0',
  downloadUrl: null,
};
test.each<[string, () => Promise<Response>, object]>([
  [
    'a newer version',
    async () => new Response('files:\n  - version: 9\nversion:  1.5.0 \r\npath: x\n'),
    {
      updateAvailable: true,
      latestVersion: '1.5.0',
      currentVersion: '1.4.0',
      downloadUrl: 'https://service.example/api/updates/Kelvori-staging-1.5.0-setup.exe',
    },
  ],
  ['a file that names none', async () => new Response('path: x'), nothingNew],
  ['no file', async () => new Response('version: 9.0.0', { status: 404 }), nothingNew],
  ['no service', async () => Promise.reject(new Error('Offline')), nothingNew],
])('the version file: %s', async (_, answer, expected) => {
  const check = createUpdateCheck({
    fetch: answer,
    apiBaseUrl: 'https://service.example/',
    version: '1.4.0',
  });
  expect(await check()).toEqual({ ok: true, data: expected });
});
