/*
 * Sets up a temporary home folder that passes for a Windows machine with the game installed
 * through Steam, a local server for mod archives, and the application signed in beside them. Tests
 * then act in two ways: through window.api in the page, and by rewriting small files in the home
 * folder, such as programs and window, which stand for the state of the machine. The home folder
 * has to be ready before the application starts, because HOME and PATH point into it.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { onTestFinished } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { moveInSteam } from './move-in-steam.ts';
import { startApp } from './windows-app.ts';

export const GAME = 'game-call-of-duty-black-ops-3-zombies';
export const THEIRS = { 'BlackOps3.exe': 'program', 'players/bindings_0.cfg': 'bind W "+forward"\n' };

/** A home folder with the game in its Steam library, and the tools that Windows has. */
async function windowsHome() {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-home-'));
  onTestFinished(() => rm(home, { recursive: true, force: true }));
  const game = join(home, 'Steam', 'steamapps', 'common', 'Call of Duty Black Ops III');
  await writeFiles(game, THEIRS);
  // Steam's library file names the library folder, and installdir in the manifest has to equal the
  // game folder's name under common. The plain files begin as an idle machine: no program runs,
  // nothing was delivered, the window is in front.
  await writeFiles(home, {
    'Steam/steamapps/libraryfolders.vdf': `"libraryfolders" { "0" { "path" "${join(home, 'Steam')}" } }`,
    'Steam/steamapps/appmanifest_311210.acf': '"AppState" { "installdir" "Call of Duty Black Ops III" }',
    programs: '',
    deliveries: '',
    window: 'in front',
  });
  await mkdir(join(home, 'bin'));
  const tool = join(process.cwd(), 'e2e/harness/practice-powershell.mjs');
  // exec puts Node in the shell's place, and "$@" passes each argument on unchanged. The file
  // needs its executable mode to be started by name.
  const start = `#!/bin/sh\nexec '${process.execPath}' '${tool}' "$@"\n`;
  await writeFile(join(home, 'bin', 'powershell.exe'), start, { mode: 0o755 });
  return { home, game };
}

/** Serves each version of the mod under its own address. */
async function modServer(): Promise<string> {
  const server = createServer(async ({ url = '' }, response) => {
    // The address /1.2.zip becomes 1.2: the slash and the four characters of the ending are cut
    // off.
    const files = Object.entries(releaseFiles(url.slice(1, -'.zip'.length)));
    response.end(await makeZip(files.map(([name, content]) => ({ name: `mods/kelvori/${name}`, content }))));
  });
  // Port 0 lets the system choose a free one, so the address can be read only after listening has
  // begun.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

/** The application on a practice Windows that has the game. */
export async function openBlackOpsDesk() {
  const { home, game } = await windowsHome();
  const mods = await modServer();
  const app = await startApp({
    signedIn: true,
    env: { HOME: home, PATH: `${join(home, 'bin')}:${process.env.PATH}` },
  });
  const { control, service } = app;
  let { screen } = app;
  await screen.sees('Skyward Isles');
  // The list is fetched once, before any release changes the answer; release builds each new list
  // from this copy, so one version does not carry over into the next.
  const cookie = `dn_session=${control.token(SEEDED_LOGIN.email)}`;
  const { data } = await (await fetch(`${service.origin}/api/games`, { headers: { cookie } })).json();

  return {
    control,
    game,
    // A function, since restart puts another Screen in place and a stored one would belong to the
    // ended process.
    screen: () => screen,
    active: join(game, 'mods', 'kelvori'),
    /** The service names this version from now on. */
    async release(modVersion: string) {
      const games = data.games.map((known: { id: string }) =>
        known.id === GAME ? { ...known, modVersion, modFileUrl: `${mods}/${modVersion}.zip` } : known,
      );
      control.fault('GET /api/games', { data: { games } });
      await screen.page.evaluate(() => window.api.getGames());
    },
    check: () => screen.page.evaluate((id) => window.api.checkGameSetup(id), GAME),
    install: () => screen.page.evaluate((id) => window.api.installGameMod(id), GAME),
    uninstall: () => screen.page.evaluate((id) => window.api.uninstallGameMod(id), GAME),
    launch: () => screen.page.evaluate((id) => window.api.launchGame(id), GAME),
    health: () =>
      screen.page.evaluate((id) => window.api.checkEngineHealth('call_of_duty_zombies', null, id), GAME),
    /** Answers with its new folder. */
    async moveGame(): Promise<string> {
      // The game and active paths keep naming the folder from before the move, so use the returned
      // one afterwards.
      const folder = await moveInSteam(join(home, 'Steam'), '311210', basename(game));
      await screen.page.evaluate((id) => window.api.rescanGameInstalls(id), GAME);
      return folder;
    },
    /** Windows then tells nothing but the game's name. */
    startAsAdministrator: () => writeFile(join(home, 'programs'), 'BlackOps3.exe|0'),
    closeGame: () => writeFile(join(home, 'programs'), ''),
    /** The game has run for two minutes, and its mod has said nothing. */
    startSilently: (commandLine: string) =>
      writeFiles(home, {
        programs: `${join(game, 'BlackOps3.exe')}|${Date.now() - 120_000}`,
        'command-line': commandLine,
      }),
    moveWindow: (place: 'in front' | 'behind') => writeFile(join(home, 'window'), place),
    /** Fires these amounts of points by hand, all at once. */
    givePoints: (...amounts: number[]) =>
      screen.page.evaluate(
        (gameId, texts) => {
          const command = 'give_points';
          const give = (amount: string) =>
            window.api.sendGameCommand({ gameId, command, params: { amount } });
          return Promise.all(texts.map(give));
        },
        GAME,
        amounts.map(String),
      ),
    /** The batches that were brought to the game, and whether it took them. */
    async deliveries(): Promise<{ events: string[]; taken: boolean }[]> {
      // One JSON object per line; filtering drops the empty piece after the last newline, and an
      // empty file gives an empty list.
      const lines = (await readFile(join(home, 'deliveries'), 'utf8')).split('\n');
      return lines.filter(Boolean).map((line) => JSON.parse(line));
    },
    goLive: () =>
      screen.page.evaluate(
        (gameId) => window.api.connectToLive({ platform: 'tiktok', handle: 'mira', gameId }),
        GAME,
      ),
    endLive: () => screen.page.evaluate(() => window.api.disconnectFromLive()),
    /** Begins an install, which ends the process when it has come to this phase. */
    async dieInstalling(phase: string) {
      // The phase has to be written before the install starts. The call's own promise is not
      // awaited and its rejection is swallowed, since the page loses its answer when the process
      // dies; the end of the process is what counts.
      await writeFile(join(home, 'kill-at'), phase);
      void screen.page.evaluate((id) => window.api.installGameMod(id), GAME).catch(() => {});
      await app.run.ended;
    },
    async restart() {
      await app.crash();
      screen = await app.reopen();
      await screen.sees('Skyward Isles');
      await screen.page.evaluate(() => window.api.getGames());
    },
  };
}
