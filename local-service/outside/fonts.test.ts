/*
 * Asks a started service for a font sheet, then checks the faces it lists and loads every file it
 * links to.
 */
import { expect, test } from 'vitest';
import { startForTest } from '../testing/start.ts';

test('a sheet has the installed families and weights in all their scripts, and its files load', async () => {
  const { service } = await startForTest();
  // One family goes by slug, one by name with the default weight; the last three specs must add no
  // face.
  const href = `${service.origin}/outside/fonts/css?family=dm-sans:400,700|Press+Start+2P|chewy:800|nobody|../x`;
  const sheet = await (await fetch(href)).text();
  const faces = [...sheet.matchAll(/font-family: '(.+)';[^}]+font-weight: (\d+)/g)];
  expect(new Set(faces.map(([, family, weight]) => `${family} ${weight}`))).toEqual(
    new Set(['DM Sans 400', 'DM Sans 700', 'Press Start 2P 400']),
  );
  expect(sheet).toContain('press-start-2p-cyrillic-400');
  for (const [, file = ''] of sheet.matchAll(/url\((.+?)\)/g)) {
    // Every WOFF2 file begins with these four characters.
    expect(await (await fetch(new URL(file, href))).text()).toMatch(/^wOF2/);
  }
});
