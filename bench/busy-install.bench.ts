/*
 * Measures how long gifts and requests of the interface take while a large mod is installed,
 * against the same at rest. The game lies on a practice disk and the mod comes from a local
 * server. `measure` runs three times, to warm up, at rest and during the install, and the runs
 * share the list `sent`, in which a gift's number is its index.
 */
import { randomBytes } from 'node:crypto';
import { test } from 'vitest';
import { startApp, until } from '#e2e/harness/app.ts';
import { practiceDisk } from '#e2e/harness/practice-disk.ts';
import { releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { reportTimes } from './figure.ts';
import { preciseClock as clock } from './precise-clock.ts';
import { serve } from './serve.ts';

const GAME = 'game-call-of-duty-black-ops-3-zombies';
const VERSION = '1.0';
const FASTFILE_BYTES = 150_000_000;
const WARM_UP_GIFTS = 20;
const GIFTS_AT_REST = 100;
const GAP_MS = 20;

/** Serves a mod whose files are as large as a real one's. */
async function modServer(): Promise<string> {
  const files = Object.entries(releaseFiles(VERSION)).map(([name, content]) => {
    // Random bytes hardly compress, so the archive stays about as large as its files.
    const isLarge = ['zone/core_mod.ff', 'zone/zm_mod.ff'].includes(name);
    return { name: `mods/kelvori/${name}`, content: isLarge ? randomBytes(FASTFILE_BYTES) : content };
  });
  const archive = await makeZip(files);
  return `${await serve((_, response) => response.end(archive))}/mod.zip`;
}

test('while a large mod is installed', async (context) => {
  const files = { 'BlackOps3.exe': 'program' };
  const { env } = await practiceDisk({ appId: '311210', folder: 'Call of Duty Black Ops III', files });
  const { control, screen } = await startApp({ clock, env, signedIn: true });
  const { page } = screen;
  await screen.sees('Skyward Isles');
  const modFileUrl = await modServer();
  const known = await page.evaluate(() => window.api.getGames());
  const games = known.ok ? known.data : [];
  // Only this one game gets the version and the address of the local archive; the others stay as
  // they are.
  const changed = games.map((game) =>
    game.id === GAME ? { ...game, modVersion: VERSION, modFileUrl } : game,
  );
  control.fault('GET /api/games', { data: { games: changed } });
  // Asks a second time, now that the answer is replaced, so that the changed entry is there before
  // the install.
  await page.evaluate(() => window.api.getGames());
  await screen.press('Go LIVE');
  await screen.modConnected();

  const sent: number[] = [];
  // Covers the commands of the whole test, not of one run, and leaves out those without a name.
  const commands = () => control.mod('game-skyward-isles').commands.filter(({ params }) => params.name);
  // "Viewer 12" gives 12.
  const numberOf = (name: unknown) => Number(String(name).split(' ')[1]);

  /** Gifts and requests of the interface, one after the other, as long as there is a reason to. */
  async function measure(goesOn: () => boolean) {
    const first = sent.length;
    const requests: number[] = [];
    while (goesOn()) {
      // The viewer's number is the length before the push, so `sent[12]` is the time of "Viewer
      // 12".
      control.relay.gift('Hand Hearts', { user: viewer(sent.length) });
      sent.push(clock.now());
      await wait(clock, GAP_MS);
      // Timed inside the page, so the test's own round trip to the browser is not part of it.
      const took = await page.evaluate(async () => {
        const startedAt = performance.now();
        await window.api.getKeyboardQueueStatus();
        return performance.now() - startedAt;
      });
      requests.push(took);
      await wait(clock, GAP_MS);
    }
    // Both counts include the earlier runs. Without this wait, gifts still on their way would be
    // missing from the result, and those may be the slowest.
    await until('the last gift', () => commands().length >= sent.length);
    // Drops the gifts of earlier runs: at rest `first` is 20, so "Viewer 0" to "Viewer 19" don't
    // count.
    const mine = commands().filter(({ params }) => numberOf(params.name) >= first);
    const roads = mine.map(({ at, params }) => at - (sent[numberOf(params.name)] ?? 0));
    return { gifts: roads, requests };
  }

  await measure(() => sent.length < WARM_UP_GIFTS);
  const atRest = await measure(() => sent.length < WARM_UP_GIFTS + GIFTS_AT_REST);
  let isInstalling = true;
  // Not awaited here, since the gifts have to be sent while it runs. The flag also falls when the
  // call fails, which ends the measurement in that case too.
  const install = page
    .evaluate((id) => window.api.installGameMod(id), GAME)
    .finally(() => {
      isInstalling = false;
    });
  const meanwhile = await measure(() => isInstalling);
  const installed = await install;
  if (!installed.ok) throw new Error(installed.message);

  // A freeze delays only a few of them, which no median shows.
  for (const [what, kind] of [
    ['The slowest gift during a large install', 'gifts'],
    ['The slowest request of the interface during a large install', 'requests'],
  ] as const) {
    // A share of 1 picks the last of the sorted times, which is the maximum.
    await reportTimes(
      context,
      1,
      { what, times: meanwhile[kind] },
      { what: 'the slowest at rest', times: atRest[kind] },
    );
  }
});
