/*
 * Plays web games in windows of the application and checks how events reach them, when they count
 * as connected, and what their pages may do. playDesk starts a signed-in application and collects
 * the states it reports in the main page, where stateOf and isReady look them up. Gifts come
 * through the practice relay or through a game's local port, and the tests read them back from the
 * list in the game's page. Faults set on the service delay, cut or replace its answers, and the
 * function that fault returns lifts them.
 */
import type { Page } from 'puppeteer-core';
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { InternalGameState } from '#shared/games/hosted-games.ts';
import { until } from '../harness/app.ts';
import { hostedPage, listed } from '../harness/hosted-window.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const ORCHARD = 'game-orchard-panic';
const TIDE = 'game-tide-and-tile';

/** The application in front of somebody who plays web games. */
async function playDesk() {
  const desk = await liveDesk();
  const { control, service, screen, ask } = desk;
  // The test's own requests go to the service as the seeded user, beside those of the application.
  const cookie = `dn_session=${control.token(SEEDED_LOGIN.email)}`;
  const read = async <T>(path: string): Promise<T> =>
    (await (await fetch(`${service.origin}/api${path}`, { headers: { cookie } })).json()).data;
  const games = (await read<{ games: CatalogGame[] }>('/games')).games;
  const portOf = (id: string) => games.find((game) => game.id === id)?.engineConfig?.webhookPort as number;

  // Keeps the latest state of each game on the page's window. A reload wipes both the record and
  // the subscription, so listen has to run again after it.
  const listen = (page: Page) =>
    page.evaluate(() => {
      const states: Record<string, InternalGameState> = {};
      Object.assign(window, { states });
      window.api.onInternalGameState?.((state) => {
        states[state.gameId] = state;
      });
    });
  await listen(screen.page);
  // Undefined means that no state of this game was heard, or that listen hasn't run in this page.
  const stateOf = (id: string, page = screen.page): Promise<InternalGameState | undefined> =>
    page.evaluate((gameId) => Reflect.get(window, 'states')?.[gameId], id);

  return {
    ...desk,
    games,
    read,
    portOf,
    listen,
    stateOf,
    isReady: (id: string, page = screen.page) =>
      until(`${id} as connected`, async () => (await stateOf(id, page))?.ready),
    /** The application listens for the game's events. */
    isHeard: (id: string) => until('an open port', () => fetch(`http://127.0.0.1:${portOf(id)}/`)),
    async install(): Promise<void> {
      expect(await ask('installGameMod', ORCHARD)).toMatchObject({ ok: true });
    },
    /** Roses from viewers with these numbers. */
    send(from: number, to: number): void {
      // Both ends are included: send(21, 40) gives twenty gifts, from "viewer 21" to "viewer 40".
      // viewersIn turns these names back into numbers.
      for (let viewer = from; viewer <= to; viewer++) {
        const name = `viewer ${viewer}`;
        const user = { id: name, handle: name, displayName: name, avatar: null };
        control.relay.gift('Rose', { user });
      }
    },
  };
}

const viewersIn = async (page: Page): Promise<number[]> =>
  (await listed(page)).map(({ username }) => Number(username.split(' ')[1]));
/**
 * upTo(20) gives 1 to 20, and upTo(40, 21) gives the twenty numbers from 21 to 40.
 */
const upTo = (last: number, first = 1) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);

test('a game lists each gift once and in order, also those sent while its page loads', async () => {
  const { control, userData, screen, ask, goLive, send, isHeard, isReady, stateOf } = await playDesk();
  await goLive(TIDE);
  // The delay holds the page back long enough for twenty gifts to be sent while the window is open
  // but not ready, which the check after them confirms.
  const arrive = control.fault('GET /play/*', { delayMs: 1500 });
  expect(await ask('launchGame', TIDE)).toMatchObject({ ok: true });
  await isHeard(TIDE);
  send(1, 20);
  expect(await stateOf(TIDE)).toMatchObject({ open: true, ready: false });
  await isReady(TIDE);
  await screen.sees('Game window open');
  arrive();
  const page = await hostedPage(userData, 'Tide & Tile');
  await until('the first gifts', async () => (await viewersIn(page)).length === 20);
  // The wait looks at the count alone. Comparing the numbers also catches a gift that came twice
  // in place of another, or out of order.
  expect(await viewersIn(page)).toEqual(upTo(20));

  // The fresh page begins with what was sent on its way.
  const again = control.fault('GET /play/*', { delayMs: 1000, times: 1 });
  await page.evaluate(() => {
    location.reload();
  });
  // Without this wait the gifts could still reach the old page, and be lost with it.
  await until('the page on its way', async () => (await stateOf(TIDE))?.ready === false);
  send(21, 40);
  await isReady(TIDE);
  again();
  await until('the later gifts', async () => (await viewersIn(page)).length === 20);
  // The reload emptied the list, so the first twenty must not come back with the later ones.
  expect(await viewersIn(page)).toEqual(upTo(40, 21));
});

test('a game keeps its name as its window’s title, and saves when the application ends', async () => {
  const { userData, ask, isReady, quit, reopen } = await playDesk();
  await ask('launchGame', TIDE);
  await isReady(TIDE);
  const page = await hostedPage(userData, 'Tide & Tile');
  await page.evaluate(() => {
    document.title = 'Level 2';
    // The entry is written when the page unloads, so it exists later only if quitting lets the
    // page run its unload handlers and keeps its storage.
    addEventListener('beforeunload', () => localStorage.setItem('level', '2'));
  });
  expect(await page.title()).toBe('Tide & Tile');
  await quit();

  const screen = await reopen();
  await screen.sees('Skyward Isles');
  await screen.page.evaluate((id) => window.api.launchGame(id), TIDE);
  const next = await hostedPage(userData, 'Tide & Tile');
  expect(await next.evaluate(() => localStorage.getItem('level'))).toBe('2');
});

test('two games on one port get their own events, and closing one leaves the other its own', async () => {
  const { control, userData, ask, games, read, portOf, install, isReady } = await playDesk();
  await install();
  const port = portOf(ORCHARD);
  const { commands } = await read<{ commands: GameCommand[] }>(`/games/${TIDE}/commands`);
  // The port stands in two places, in the address of each command and in the game's engineConfig.
  // Both are changed, or the two would contradict each other.
  const shared = commands.map((command) => ({
    ...command,
    webhookUrl: command.webhookUrl?.replace(String(portOf(TIDE)), String(port)),
  }));
  control.fault(`GET /api/games/${TIDE}/commands`, { data: { commands: shared } });
  const moved = games.map((game) =>
    game.id === TIDE ? { ...game, engineConfig: { ...game.engineConfig, webhookPort: port } } : game,
  );
  control.fault('GET /api/games', { data: { games: moved } });
  // The list is asked for again before a launch, so that the application works with the changed
  // port.
  await ask('getGames');

  const windows: Page[] = [];
  for (const [id, title] of [
    [ORCHARD, 'Orchard Panic'],
    [TIDE, 'Tide & Tile'],
  ] as const) {
    expect(await ask('launchGame', id)).toMatchObject({ ok: true });
    await isReady(id);
    windows.push(await hostedPage(userData, title));
  }
  const [orchard, tide] = windows as [Page, Page];
  // The status tells whether an open game claims the address: 200 if so, 404 once that game is
  // closed.
  const play = async (path: string) => (await fetch(`http://127.0.0.1:${port}/${path}?userName=Noor`)).status;
  await until(
    'both games’ addresses',
    async () => (await play('wave')) === 200 && (await play('apple')) === 200,
  );
  await until('the wave', async () => (await listed(tide)).length > 0);
  // The wait above may have called "wave" several times, so the number of events isn't fixed. What
  // counts is that none of another kind got in.
  expect((await listed(tide)).every((event) => event.type === 'gift' && event.giftName === 'Rose')).toBe(
    true,
  );

  await tide.close();
  await until('the closed address', async () => (await play('wave')) === 404);
  // Counted after the other game has closed, so that one call has to add exactly one event.
  const before = (await listed(orchard)).length;
  expect(await play('melon')).toBe(200);
  await until('the melon', async () => (await listed(orchard)).length === before + 1);
});

test('an update that is cut off leaves the old version playable, and open', async () => {
  const { control, userData, ask, install, isReady, stateOf } = await playDesk();
  await install();
  await ask('launchGame', ORCHARD);
  await isReady(ORCHARD);
  const lift = control.fault('GET /mods/*', { body: 'cut' });
  // The download breaks off during the update. The window stays ready, and the reload below shows
  // that the old files can still be served, not just that a loaded page lives on.
  expect(await ask('installGameMod', ORCHARD)).toMatchObject({ ok: false, code: 'MOD_INSTALL_ERROR' });
  expect(await stateOf(ORCHARD)).toMatchObject({ ready: true });
  const page = await hostedPage(userData, 'Orchard Panic');
  await page.reload();
  expect(await page.title()).toBe('Orchard Panic');
  expect(await ask('checkGameSetup', ORCHARD)).toMatchObject({ data: { hasMod: true } });

  lift();
  await install();
  // An update that succeeds closes the window of the old version, unlike the failed one above.
  await until('the closed window', async () => (await stateOf(ORCHARD))?.open === false);
  expect(await ask('uninstallGameMod', ORCHARD)).toMatchObject({ ok: true });
  expect(await ask('checkGameSetup', ORCHARD)).toMatchObject({ data: { hasMod: false } });
  expect(await ask('launchGame', ORCHARD)).toMatchObject({ ok: false, code: 'LAUNCH_ERROR' });
});

test('a remote game opens with its cookie; neither a refusal nor an error page reads "connected"', async () => {
  const { control, userData, ask, screen, isReady, stateOf, listen } = await playDesk();
  const refused = control.fault('POST /api/game-session/token', { code: 'FORBIDDEN', status: 403 });
  expect(await ask('launchGame', TIDE)).toMatchObject({ ok: false, code: 'LAUNCH_ERROR' });
  // Refused before a window opened, so there is no state at all, not even a closed one.
  expect(await stateOf(TIDE)).toBeUndefined();
  refused();

  const broken = control.fault('GET /play/*', { body: 'html' });
  await ask('launchGame', TIDE);
  // Here the window did open. It has to be closed again when what loads isn't the game, instead of
  // staying there as connected.
  await until('the closed window', async () => (await stateOf(TIDE))?.open === false);
  broken();

  await ask('launchGame', TIDE);
  await isReady(TIDE);
  expect(await (await hostedPage(userData, 'Tide & Tile')).title()).toBe('Tide & Tile');

  // A page that has just loaded is told of it, and so is the next sign-in.
  await screen.page.reload();
  // The state didn't change during the reload, so the new page can know it only if the application
  // tells it again.
  await listen(screen.page);
  await isReady(TIDE);
  await ask('logout');
  await until('the closed window', async () => (await stateOf(TIDE))?.open === false);
});

test('a game’s page can neither leave its game nor reach the application, and no other page its events', async () => {
  const { service, userData, ask, portOf, install, isReady, isHeard } = await playDesk();
  await install();
  await ask('launchGame', ORCHARD);
  await isReady(ORCHARD);
  await isHeard(ORCHARD);
  const page = await hostedPage(userData, 'Orchard Panic');
  const gift = `http://127.0.0.1:${portOf(ORCHARD)}/apple?userName=Mallory`;

  // Neither the application's own api nor Node's globals may show up in the page of a game.
  expect(await page.evaluate(() => ['api', 'require', 'process'].filter((name) => name in window))).toEqual(
    [],
  );
  expect(await page.evaluate(() => Object.keys(Reflect.get(window, 'brellinBridge')))).toEqual([
    'onLiveEvent',
    'onFullScreen',
    'onUpdateStatus',
    'downloadUpdate',
    'installUpdate',
  ]);
  // The address and the number of windows are noted first, because the attempts below have to
  // leave both unchanged.
  const home = page.url();
  const windows = (await page.browser().pages()).length;
  await page.evaluate((elsewhere) => {
    open(elsewhere);
    location.href = elsewhere;
  }, `${service.origin}/terms/`);
  // The game's own page tries its event address too. Whether the call is refused or goes through,
  // the list at the end must not show it.
  await page.evaluate((address) => fetch(address).catch(() => {}), gift);
  expect([page.url(), (await page.browser().pages()).length]).toEqual([home, windows]);

  const foreign = await page.browser().newPage();
  await foreign.goto(`${service.origin}/terms/`);
  await foreign.evaluate(async (address) => {
    // A no-cors request and an image are two things a browser sends to another origin without
    // asking there first, so the port itself has to tell them apart.
    await fetch(address, { mode: 'no-cors' }).catch(() => {});
    await new Promise((resolve) => {
      const picture = new Image();
      // The promise settles on the error, which comes both when the request is refused and when
      // the answer isn't a picture.
      picture.onerror = resolve;
      picture.src = address;
    });
  }, gift);
  // The same address called from outside a browser is accepted, which shows that the port was open
  // while the others were turned away.
  expect(await (await fetch(gift.replace('Mallory', 'Noor'))).json()).toEqual({ ok: true });
  await until('the one true gift', async () => (await listed(page)).length > 0);
  // The true gift was sent last, so once it is listed, the earlier attempts have had their chance
  // to appear.
  expect((await listed(page)).map(({ username }) => username)).toEqual(['Noor']);
});
