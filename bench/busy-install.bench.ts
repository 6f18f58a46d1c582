import { randomBytes } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { onTestFinished, test } from 'vitest';
import { startApp, until } from '#e2e/harness/app.ts';
import { practiceDisk } from '#e2e/harness/practice-disk.ts';
import { releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { realClock, wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { median, report } from './figure.ts';

const GAME = 'game-call-of-duty-black-ops-3-zombies';
const VERSION = '1.0';
const FASTFILE_BYTES = 150_000_000;
const GIFTS_AT_REST = 100;
const GAP_MS = 20;

const clock = { ...realClock, now: () => performance.timeOrigin + performance.now() };

/** Serves a mod whose files are as large as a real one's. */
async function modServer(): Promise<string> {
  const files = Object.entries(releaseFiles(VERSION)).map(([name, content]) => {
    const isLarge = ['zone/core_mod.ff', 'zone/zm_mod.ff'].includes(name);
    return { name: `mods/kelvori/${name}`, content: isLarge ? randomBytes(FASTFILE_BYTES) : content };
  });
  const archive = await makeZip(files);
  const server = createServer((_, response) => response.end(archive));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/mod.zip`;
}

test('while a large mod is installed', async (context) => {
  const files = { 'BlackOps3.exe': 'program' };
  const { env } = await practiceDisk({ appId: '311210', folder: 'Call of Duty Black Ops III', files });
  const { control, screen } = await startApp({ clock, env });
  const { page } = screen;
  await screen.logIn();
  const modFileUrl = await modServer();
  const known = await page.evaluate(() => window.api.getGames());
  const games = known.ok ? known.data : [];
  const changed = games.map((game) =>
    game.id === GAME ? { ...game, modVersion: VERSION, modFileUrl } : game,
  );
  control.fault('GET /api/games', { data: { games: changed } });
  await page.evaluate(() => window.api.getGames());
  await screen.press('Go LIVE');
  await screen.sees('Mod connected');

  const sent: number[] = [];
  const commands = () => control.mod('game-skyward-isles').commands.filter(({ params }) => params.name);
  const numberOf = (name: unknown) => Number(String(name).split(' ')[1]);

  /** Gifts and requests of the interface, one after the other, as long as there is a reason to. */
  async function measure(goesOn: () => boolean) {
    const first = sent.length;
    const requests: number[] = [];
    while (goesOn()) {
      control.relay.gift('Hand Hearts', { user: viewer(sent.length) });
      sent.push(clock.now());
      await wait(clock, GAP_MS);
      const took = await page.evaluate(async () => {
        const startedAt = performance.now();
        await window.api.getKeyboardQueueStatus();
        return performance.now() - startedAt;
      });
      requests.push(took);
      await wait(clock, GAP_MS);
    }
    await until('the last gift', () => commands().length >= sent.length);
    const mine = commands().filter(({ params }) => numberOf(params.name) >= first);
    const roads = mine.map(({ at, params }) => at - (sent[numberOf(params.name)] ?? 0));
    return { gift: median(roads), request: median(requests) };
  }

  const atRest = await measure(() => sent.length < GIFTS_AT_REST);
  let isInstalling = true;
  const install = page
    .evaluate((id) => window.api.installGameMod(id), GAME)
    .finally(() => {
      isInstalling = false;
    });
  const meanwhile = await measure(() => isInstalling);
  const installed = await install;
  if (!installed.ok) throw new Error(installed.message);

  for (const [what, value, floor] of [
    ['A gift’s command during a large install', meanwhile.gift, atRest.gift],
    ['A request of the interface during a large install', meanwhile.request, atRest.request],
  ] as const) {
    await report(context, { what, value, unit: 'ms', floor: { what: 'the same at rest', value: floor } });
  }
});
