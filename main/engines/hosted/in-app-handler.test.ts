import { rename } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { HostedGames } from '../../hosted-games/hosted-games.ts';
import { getInstall, setInstall } from '../../mods/ledger/ledgers.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import { settleInterruptedBundles } from './bundle-folder.ts';
import { kvrInternalHandler } from './in-app-handler.ts';

const BUNDLE = 'https://files.example/game.zip';
const game = { id: 'game-orchard', name: 'Orchard', modFileUrl: BUNDLE } as CatalogGame;
const bundle = (version: string): MadeFile[] => [
  { name: 'index.html', content: version },
  { name: `art/${version}.png` },
  { name: '__MACOSX/index.html' },
];
const playable = (version: string) => ({ 'index.html': version, [`art/${version}.png`]: expect.any(String) });

async function setUp() {
  const { host, data, temp, game: otherFolder, serve } = await testEngineHost();
  const closed: string[] = [];
  const windows: Partial<HostedGames> = { closeInternalGameWindow: (id) => void closed.push(id) };
  host.hostedGames = windows as HostedGames;
  const { signal } = new AbortController();
  return {
    closed,
    otherFolder,
    games: join(data, 'internal-games'),
    temp: () => filesBelow(temp),
    installed: () => filesBelow(join(data, 'internal-games')),
    serve: (content: Parameters<typeof serve>[1]) => serve(BUNDLE, content),
    async install(files: MadeFile[], folder = 'ignored') {
      serve(BUNDLE, await makeZip(files));
      return kvrInternalHandler.installMod?.(folder, game, signal);
    },
    again: () => kvrInternalHandler.installMod?.('ignored', game, signal),
    uninstall: (folder = 'ignored') => kvrInternalHandler.uninstall?.(folder, game, signal),
    has: async () => (await kvrInternalHandler.inspect?.('ignored', game))?.installed,
  };
}
const inPlace = (files: object) =>
  Object.fromEntries(Object.entries(files).map(([name, content]) => [`${game.id}/${name}`, content]));

test('install, update and uninstall work on the game’s own folder, whatever is recorded', async () => {
  const { closed, otherFolder, temp, installed, install, uninstall, has } = await setUp();
  await writeFiles(otherFolder, { 'game.exe': 'of another engine' });
  setInstall(game.id, { path: otherFolder, sourceHash: '' });
  expect(await has()).toBe(false);
  expect(await install(bundle('1'), otherFolder)).toEqual({ success: true, filesWritten: 2 });
  await install(bundle('2'), otherFolder);
  expect([await installed(), await temp(), await has()]).toEqual([inPlace(playable('2')), {}, true]);
  expect(closed).toEqual([game.id, game.id]);

  expect(await uninstall(otherFolder)).toMatchObject({ failed: [] });
  expect([await installed(), getInstall(game.id)]).toEqual([{}, null]);
  expect(await filesBelow(otherFolder)).toEqual({ 'game.exe': 'of another engine' });
});

const cut = () => {
  const body = new ReadableStream({
    start(controller) {
      controller.enqueue(Buffer.from('PK'));
      controller.error(new Error('net::ERR_CONNECTION_RESET'));
    },
  });
  return new Response(body);
};
test.each<[string, MadeFile[] | (() => Response), RegExp]>([
  ['is cut off', cut, /interrupted/],
  ['holds a link', [...bundle('2'), { name: 'out', content: '/tmp', link: true }], /symbolic link/],
  ['has no page', [{ name: 'other.html' }], /^Orchard's download has no index\.html$/],
])('an update that %s leaves the old game playable, and its window open', async (_, content, message) => {
  const { closed, serve, temp, installed, install, again } = await setUp();
  await install(bundle('1'));
  const before = getInstall(game.id);
  serve(typeof content === 'function' ? content : await makeZip(content));
  await expect(again()).rejects.toThrow(message);
  expect([await installed(), await temp(), getInstall(game.id)]).toEqual([
    inPlace(playable('1')),
    {},
    before,
  ]);
  expect(closed).toHaveLength(1);
});

test('a game that a killed update has left beside its place is put back', async () => {
  const { games, installed, install } = await setUp();
  await install(bundle('1'));
  await rename(join(games, game.id), join(games, `.outgoing-${game.id}`));
  await writeFiles(games, { [`.incoming-${game.id}/index.html`]: 'half', '.removed-game-old/a.png': 'left' });
  await settleInterruptedBundles();
  expect(await installed()).toEqual(inPlace(playable('1')));
});

test.each(['', '.', '..', 'a/b', 'a\\b', 'c:'])('a game called "%s" has no folder', async (id) => {
  await setUp();
  expect(() => kvrInternalHandler.resolvePath?.({ ...game, id })).toThrow(
    `Unsafe game id for internal-game dir: ${id}`,
  );
});
