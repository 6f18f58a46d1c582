/*
 * Starts the signed-in application on a practice disk and lets a test change the game catalogue,
 * disturb the disk and run the install operations. The catalogue is read once into `games`, and
 * that one array is shared by the test, the mod server and the answer that `change` sets up, so it
 * is edited in place. The current window lives in the variable `screen`: `loseEnergyAt` replaces
 * it, and `operationsOf` reads it at each call.
 */
import { rm, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { onTestFinished } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { modArchive } from '#local-service/mod-archives.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { startApp } from './app.ts';
import type { SteamGame } from './practice-disk.ts';
import { practiceDisk } from './practice-disk.ts';

type Change = Partial<CatalogGame> & Pick<CatalogGame, 'id'>;

/** Serves the mods of games as the test has changed them. */
async function modServer(games: readonly CatalogGame[]): Promise<string> {
  const server = createServer(({ url }, response) => {
    // Searched anew at each request, so a later `change` is served too. A path that ends no game's
    // `modFileUrl` gets an empty body.
    const game = games.find(({ modFileUrl }) => modFileUrl?.endsWith(url ?? '/'));
    response.end(game && modArchive(game));
  });
  // Port 0 lets the system pick a free port, which `address()` can tell only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

/** The application beside these games, with what its game pages ask of it. */
export const openGameDesk = async (...installed: SteamGame[]) =>
  openGameDeskOn(await practiceDisk(...installed));

export async function openGameDeskOn(disk: Awaited<ReturnType<typeof practiceDisk>>) {
  // As a file URL, a path with spaces stays one word in NODE_OPTIONS, and a Windows drive letter
  // isn't taken for a scheme.
  const troubles = pathToFileURL(join(process.cwd(), 'e2e/harness/disk-troubles.mjs'));
  const app = await startApp({ signedIn: true, env: { ...disk.env, NODE_OPTIONS: `--import ${troubles}` } });
  const { control, service } = app;
  let { screen } = app;
  await screen.sees('Skyward Isles');

  const cookie = `dn_session=${control.token(SEEDED_LOGIN.email)}`;
  const answer = await fetch(`${service.origin}/api/games`, { headers: { cookie } });
  const games: CatalogGame[] = (await answer.json()).data.games;
  const mods = await modServer(games);

  return {
    ...disk,
    /** The window of the first run. */
    screen,
    control,
    games,
    /** The catalogue says this from now on; a game that it doesn't know yet is added. */
    async change(change: Change): Promise<void> {
      const { id, modVersion } = change;
      const known = games.find((game) => game.id === id);
      const modFileUrl = `${mods}/${id}-${modVersion}.zip`;
      // Later spreads win: a change with `modVersion` "1.2" for the game "a" gets the address
      // `/a-1.2.zip` on the mod server, even over a `modFileUrl` of its own. Without a version,
      // the former address stays.
      const changed = { ...known, ...change, ...(modVersion && { modFileUrl }) } as CatalogGame;
      // A known game keeps its place in the list; a new one goes to the front.
      games.splice(known ? games.indexOf(known) : 0, known ? 1 : 0, changed);
      control.fault('GET /api/games', { data: { games } });
      // Asked after the new answer is set, so that the application itself fetches the changed
      // list.
      await screen.page.evaluate(() => window.api.getGames());
    },
    /** Other programs hold the files whose paths end so. */
    lock: (...ends: string[]) => writeFile(join(disk.home, 'locked'), ends.join('\n')),
    unlock: () => rm(join(disk.home, 'locked')),
    /** The power goes as soon as this file has taken its place, and comes back. */
    async loseEnergyAt(end: string, work: () => Promise<unknown>): Promise<void> {
      await writeFile(join(disk.home, 'kill-at'), end);
      // The work may fail or never settle once the application dies, so its error is dropped and
      // the end of the run counts as well.
      await Promise.race([work().catch(() => {}), app.run.ended]);
      await app.crash();
      screen = await app.reopen();
      await screen.sees('Skyward Isles');
    },
    operationsOf: (id: string) => ({
      detect: () => screen.page.evaluate((game) => window.api.detectGameInstalls(game), id),
      check: () => screen.page.evaluate((game) => window.api.checkGameSetup(game), id),
      installLoader: () => screen.page.evaluate((game) => window.api.installGameDependencies(game), id),
      install: () => screen.page.evaluate((game) => window.api.installGameMod(game), id),
      launch: () => screen.page.evaluate((game) => window.api.launchGame(game), id),
      recover: () => screen.page.evaluate((game) => window.api.recoverGameConflicts(game), id),
      repair: () => screen.page.evaluate((game) => window.api.cleanRepairGameMod(game), id),
      uninstall: () => screen.page.evaluate((game) => window.api.uninstallGameMod(game), id),
    }),
  };
}
