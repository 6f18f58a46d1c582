/*
 * Checks the mod archives from the outside: a running service gives the links, the archives are
 * fetched to a temporary folder, and the real unpacking code handles them. One test unpacks what
 * the catalogue offers and checks the Minecraft pack, the other expects the broken archives to be
 * refused.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { extractZipSafely, withArchive } from '#node/archive.ts';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { checkMinecraftPack } from '#shared/engine-config/minecraft-pack.ts';
import { startForTest } from './testing/start.ts';

async function setUp() {
  const { service, call } = await startForTest();
  const folder = await temporaryFolder();
  const fetchTo = async (url: string) => {
    // Each download overwrites the same file, so an archive has to be unpacked or read before the
    // next is fetched.
    const path = join(folder, 'mod.zip');
    await writeFile(path, new Uint8Array(await (await fetch(url)).arrayBuffer()));
    return path;
  };
  return { service, call, folder, fetchTo };
}

test('a link to a mod gives an archive that unpacks', async () => {
  const { call, folder, fetchTo } = await setUp();
  const { games } = (await call('GET /games')).data;
  for (const { id, modFileUrl, state = 'play' } of games) {
    // Games without a mod file or in a locked state are passed over; a game without a state counts
    // as 'play'.
    if (!modFileUrl || state.startsWith('locked:')) continue;
    const archive = await fetchTo((await call(`GET /games/${id}/mod-download`)).data.url);
    await extractZipSafely(archive, { dir: join(folder, id) });
  }
  const map = join(folder, 'game-blockfolk');
  const manifest = JSON.parse(await readFile(join(map, 'kvr-pack.json'), 'utf8'));
  // The pack check takes the names in the archive itself, next to the manifest that was unpacked
  // above.
  const names = await withArchive(
    await fetchTo((await call('GET /games/game-blockfolk/mod-download')).data.url),
    async (files) => files.map(({ name }) => name),
  );
  expect(checkMinecraftPack(names, manifest, true)).toMatchObject({ ok: true, hasMap: true });
});

test('the broken archives are broken in the way that their names say', async () => {
  const { service, folder, fetchTo } = await setUp();
  const unpack = async (name: string) =>
    extractZipSafely(await fetchTo(`${service.origin}/mods/broken/${name}`), { dir: join(folder, 'game') });
  await expect(unpack('climbing.zip')).rejects.toThrow(/\.\./);
  await expect(unpack('link.zip')).rejects.toThrow(/symbolic link/);
});
