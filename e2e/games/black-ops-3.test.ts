import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { eventBatch, releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { startApp, until } from '../harness/windows-app.ts';

const GAME = 'game-call-of-duty-black-ops-3-zombies';
const GIVE_POINTS = 'call-of-duty-black-ops-3-zombies.give_points';
const INBOX = 'kvr_event.cfg';
const THEIRS = { 'BlackOps3.exe': 'program', 'players/bindings_0.cfg': 'bind W "+forward"\n' };

/** A home folder with the game in its Steam library, and the tools that Windows has. */
async function windowsHome() {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-home-'));
  onTestFinished(() => rm(home, { recursive: true, force: true }));
  const game = join(home, 'Steam', 'steamapps', 'common', 'Call of Duty Black Ops III');
  await writeFiles(game, THEIRS);
  await writeFiles(home, {
    'Steam/steamapps/libraryfolders.vdf': `"libraryfolders" { "0" { "path" "${join(home, 'Steam')}" } }`,
    'Steam/steamapps/appmanifest_311210.acf': '"AppState" { "installdir" "Call of Duty Black Ops III" }',
    programs: '',
    deliveries: '',
    window: 'in front',
  });
  await mkdir(join(home, 'bin'));
  const tool = join(process.cwd(), 'e2e/harness/practice-powershell.mjs');
  const start = `#!/bin/sh\nexec '${process.execPath}' '${tool}' "$@"\n`;
  await writeFile(join(home, 'bin', 'powershell.exe'), start, { mode: 0o755 });
  return { home, game };
}

/** Serves each version of the mod under its own address. */
async function modServer(): Promise<string> {
  const server = createServer(async ({ url = '' }, response) => {
    const files = Object.entries(releaseFiles(url.slice(1, -'.zip'.length)));
    response.end(await makeZip(files.map(([name, content]) => ({ name: `mods/kelvori/${name}`, content }))));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

async function openDesk() {
  const { home, game } = await windowsHome();
  const mods = await modServer();
  const app = await startApp({ env: { HOME: home, PATH: `${join(home, 'bin')}:${process.env.PATH}` } });
  const { control, service } = app;
  let { screen } = app;
  await screen.logIn();
  await screen.sees('Skyward Isles');
  const cookie = `dn_session=${control.token(SEEDED_LOGIN.email)}`;
  const { data } = await (await fetch(`${service.origin}/api/games`, { headers: { cookie } })).json();

  return {
    control,
    game,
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
    closeGame: () => writeFile(join(home, 'programs'), ''),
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

test('the mod is installed, gets events in order, is updated and removed', async () => {
  const desk = await openDesk();
  const { check, install, deliveries, active, game } = desk;
  expect(await check()).toMatchObject({ data: { installPath: game, hasMod: false } });
  expect(await install()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, modVersion: '1.4.12' } });
  expect(await desk.launch()).toMatchObject({ ok: true });
  expect(await desk.health()).toMatchObject({ data: { modVersion: '1.4.12', serverRunning: true } });
  expect(await install()).toMatchObject({ code: 'GAME_RUNNING' });

  const amounts = Array.from({ length: 20 }, (_, index) => (index + 1) * 100);
  expect((await desk.givePoints(...amounts)).every(({ ok }) => ok)).toBe(true);
  const batches = await deliveries();
  // How many travel together depends on how fast this machine is.
  expect(batches.length).toBeLessThan(amounts.length);
  const events = batches.flatMap((batch) => batch.events.map((event) => event.split('|')));
  expect(events.map(([, , , amount]) => Number(amount))).toEqual(amounts);

  await desk.restart();
  await desk.givePoints(100);
  const [last] = (await deliveries()).at(-1)?.events ?? [];
  expect(Number(last?.split('|')[0])).toBeGreaterThan(Number(events.at(-1)?.[0]));

  await desk.closeGame();
  await desk.release('1.5');
  expect(await install()).toMatchObject({ ok: true });
  expect(await filesBelow(active)).toEqual(releaseFiles('1.5'));
  expect(await desk.uninstall()).toMatchObject({ ok: true, data: { failed: [] } });
  await rm(join(game, 'console_mp.log'));
  expect(await filesBelow(game)).toEqual(THEIRS);
});

test('events wait for a game in the background until the stream ends', async () => {
  const { control, deliveries, moveWindow, ...desk } = await openDesk();
  await desk.release('1.0');
  await desk.install();
  control.edit(SEEDED_LOGIN.email, ({ mappings }) => {
    const rose = mappings.find(({ trigger, giftId }) => trigger === 'gift' && giftId === 'tiktok-rose');
    if (rose)
      mappings.push({ ...rose, id: 'points', gameId: GAME, commandId: GIVE_POINTS, commandParams: null });
  });
  await moveWindow('behind');
  expect(await desk.goLive()).toMatchObject({ ok: true });
  control.relay.gift('Rose', { count: 3 });
  await until('two attempts', async () => (await deliveries()).length > 1);
  await desk.endLive();
  await moveWindow('in front');

  expect(await desk.givePoints(700)).toMatchObject([{ ok: true }]);
  const taken = (await deliveries()).filter((delivery) => delivery.taken);
  expect(taken.map(({ events }) => events)).toEqual([
    [expect.stringMatching(/\|give_points\|streamer\|700\|/)],
  ]);
});

test.each(['preparing', 'staged', 'backup-swapped', 'active-swapped', 'ledger-complete'])(
  'killed at the phase "%s" of an update and played since, the mod is installed and removed again',
  async (phase) => {
    const { install, uninstall, release, active, game, ...desk } = await openDesk();
    const wholeVersions = [
      { ...releaseFiles('1.0'), [INBOX]: '' },
      { ...releaseFiles('1.1'), [INBOX]: '' },
    ];
    const play = async (number: number) => {
      const present = await filesBelow(active).catch(() => null);
      if (!present) return;
      expect(wholeVersions).toContainEqual({ ...present, [INBOX]: '' });
      await writeFiles(active, { [INBOX]: eventBatch(number) });
    };
    for (const next of [install, uninstall]) {
      await release('1.0');
      expect(await install()).toMatchObject({ ok: true });
      await play(41);
      await release('1.1');
      await desk.dieInstalling(phase);
      await play(42);
      await desk.restart();
      expect(await next()).toMatchObject({ ok: true });
      if (next === install) expect(await filesBelow(active)).toEqual(releaseFiles('1.1'));
      await uninstall();
      expect(await filesBelow(game)).toEqual(THEIRS);
    }
  },
);
