/*
 * Tests a game's page: its setup checklist, repair, sounds, menu, removal and loading errors. A
 * practice disk takes the place of an installed game, and the control starts and stops the mod,
 * breaks requests and sends gifts. Tests act through the screen or directly through ask, and
 * mostly wait with until, because the page follows such changes a little later. openGame leads to
 * the checklist, and shows waits for texts in it.
 */
import { expect, test } from 'vitest';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { look, practiceDisk } from '../harness/practice-disk.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const HARBOR = 'game-rust-harbor';
const BIN = 'RustHarbor/Binaries/Win64';
const harborOnDisk = () =>
  practiceDisk({
    appId: '2417730',
    folder: 'Rust Harbor',
    files: { [`${BIN}/RustHarbor-Win64-Shipping.exe`]: 'program' },
  });

/** Opens a game's page the way a streamer does, and closes what greets there. */
async function openGame(screen: Screen, name: string): Promise<void> {
  await screen.page.setViewport({ width: 1536, height: 960 });
  await screen.press('Play');
  await screen.makeLive(name);
  await screen.press('Edit gift events');
  await screen.sees('Game setup');
}

/** The checklist, line by line, with its main button. */
const checklist = ({ page }: Screen) =>
  page.$eval('section[aria-label="Game setup"]', (list) => (list as HTMLElement).innerText);
/**
 * The texts have to be present in one and the same reading, so lines from two different steps
 * can't add up to a match.
 */
const shows = (screen: Screen, ...texts: string[]) =>
  until(`the checklist with ${texts.join(' and ')}`, async () => {
    const present = await checklist(screen);
    return texts.every((text) => present.includes(text));
  });

/** Notes which sounds the page plays from now on. */
async function listen({ page }: Screen) {
  // Replaces the page's play method, so sounds are noted but not heard. The resolved promise lets
  // callers go on as if playback had started. A reload would drop both the list and the
  // replacement, so call this after the last one.
  await page.evaluate(() => {
    const heard: string[] = [];
    Object.assign(window, { heard });
    HTMLMediaElement.prototype.play = function play() {
      heard.push(this.src);
      return Promise.resolve();
    };
  });
  return async () => {
    const heard = await page.evaluate(() => (window as unknown as { heard: string[] }).heard);
    // Keeps the connection sounds and reduces each address to its name:
    // "connection-lost-AbCd1234.mp3" becomes "connection-lost".
    return heard
      .filter((url) => url.includes('connect'))
      .map((url) => url.replace(/^.*\/|-[\w-]{8}\..*$/g, ''));
  };
}

test('an Unreal game goes from nothing to "Ready", one step at a time, and back when it ends', async () => {
  const disk = await harborOnDisk();
  const { screen, control, ask } = await liveDesk({ env: disk.env });
  const mod = control.mod(HARBOR);
  // The checklist has to start from a game that isn't running, or its early steps couldn't be
  // seen.
  await mod.stop();
  await openGame(screen, 'Rust Harbor');
  await shows(screen, 'Install the mod', "the mod loader isn't installed yet", 'Picked for LIVE');

  // The loader comes before the mod, in the order the checklist asks for them.
  await ask('installGameDependencies', HARBOR);
  await ask('installGameMod', HARBOR);
  await screen.page.reload();
  await openGame(screen, 'Rust Harbor');
  await shows(screen, 'Mod installed', 'Waiting for you to launch it', '1 step left');
  await screen.press('Launch Rust Harbor');
  // The number is the appId given to practiceDisk, so the launch has to find the game by what is
  // on the disk.
  expect(await disk.opened()).toBe('steam://run/2417730');
  await shows(screen, 'Waiting for Rust Harbor to connect', 'Relaunch Rust Harbor');

  await mod.start();
  await shows(screen, 'Running · mod connected', 'Ready');
  await mod.stop();
  await shows(screen, 'Waiting for you to launch it');
  // A second start proves that the page follows a reconnect without being loaded again.
  await mod.start();
  await shows(screen, 'Ready');
});

test('what "Repair" does without a network leaves loader, mod and folder as they were', async () => {
  const disk = await harborOnDisk();
  const { ask, control } = await liveDesk({ env: disk.env });
  await ask('installGameDependencies', HARBOR);
  await ask('installGameMod', HARBOR);
  // Keeps the files and the application's own answer about them. The next check makes sure that
  // both are there, since comparing two empty states would prove nothing.
  const before = [await look(disk.folderOf('Rust Harbor')), await ask('checkGameSetup', HARBOR)];
  expect(before[1]).toMatchObject({ data: { hasMod: true, hasDependencies: true } });

  await control.offline(true);
  // The same three steps as a repair, asked for one after the other while offline. The last one
  // has to fail.
  await ask('unblockMod', { gameId: HARBOR, verdict: 'blocked' });
  await ask('installGameDependencies', HARBOR);
  expect(await ask('installGameMod', HARBOR)).toMatchObject({ ok: false });
  await control.offline(false);
  // The network is back before this second look, so that both looks are taken under the same
  // conditions.
  expect([await look(disk.folderOf('Rust Harbor')), await ask('checkGameSetup', HARBOR)]).toEqual(before);
});

test('a service out of order is no outdated mod, and the live game still gets signed gifts', async () => {
  const { screen, control, goLive, ran } = await liveDesk();
  await goLive('game-coral-drift');
  const lift = control.fault('POST /api/games/*/mod-init', { status: 503 });
  await openGame(screen, 'Coral Drift');
  // The gift may come only after the refusal, or the test could pass before the fault has had an
  // effect.
  await until('the refused question', () => control.requests.some(({ path }) => path.endsWith('/mod-init')));
  control.relay.gift('Rose');
  await until('the gift in the reef', () => ran('game-coral-drift').length > 0);
  expect(await checklist(screen)).not.toContain('Mod out of date');
  lift();
});

test('End LIVE is silent; a connection that is lost for good sounds the alarm', async () => {
  const { screen, control, goLive, ask } = await liveDesk();
  await goLive('game-coral-drift');
  await openGame(screen, 'Coral Drift');
  // Listening starts when the stream is already live, so the sound of that first connection isn't
  // in the list.
  const heard = await listen(screen);
  await screen.press('End LIVE');
  // Silence means something only once the connection has really ended, so the test waits for that
  // state first.
  await until('the end', async () => {
    const status = await ask('getLiveStatus');
    return status.ok && status.data.state === 'disconnected';
  });
  await screen.sees('Go LIVE');
  expect(await heard()).toEqual([]);

  await goLive('game-coral-drift');
  control.relay.fatal({ message: 'This stream is banned', retryable: false });
  await until('the alarm', async () => (await heard()).includes('connection-lost'));
  // The second start adds "connected" and the fatal message adds the alarm. The exact list also
  // rules out an alarm left over from "End LIVE".
  expect(await heard()).toEqual(['connected', 'connection-lost']);
});

test('the game’s menu and its question work by keyboard, and give the focus back', async () => {
  const { screen, ask } = await liveDesk();
  await openGame(screen, 'Coral Drift');
  const { keyboard } = screen.page;
  const focused = () => screen.page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await screen.page.focus('button[aria-label="Game menu"]');
  await keyboard.press('Enter');
  await screen.sees('Remove from library…');
  await keyboard.press('Escape');
  expect(await focused()).toBe('Game menu');

  await keyboard.press('Enter');
  await screen.sees('Remove from library…');
  // End jumps to the last entry of the menu, which is the removal.
  await keyboard.press('End');
  await keyboard.press('Enter');
  await screen.sees('Remove Coral Drift?');
  await keyboard.press('Escape');
  // The focus may come back a moment after the question has closed, so this waits where the check
  // after the menu didn't.
  await until('the focus', async () => (await focused()) === 'Game menu');

  await keyboard.press('Enter');
  await keyboard.press('End');
  await keyboard.press('Enter');
  await screen.sees('Remove Coral Drift?');
  await screen.press('Remove');
  await until('the smaller library', async () => {
    const library = await ask('getUserGames');
    return library.ok && library.data.every(({ gameId }) => gameId !== 'game-coral-drift');
  });
});

test('a game that is removed late leaves the library at once, and its page with the editor that is open there', async () => {
  const { screen, control } = await liveDesk();
  const { page } = screen;
  let answer = () => {};
  // The executor runs at once, so answer is the real resolve function before the fault uses the
  // promise. The removal then stays open until answer is called.
  const heldBy = new Promise<void>((resolve) => {
    answer = resolve;
  });
  control.fault('DELETE /api/user-games/*', { heldBy });
  await openGame(screen, 'Coral Drift');
  await screen.press('Game menu');
  await page.locator('[role=menu] ::-p-text(Remove from library…)').click();
  await screen.press('Remove');
  // The question is closed while the removal is still unanswered, and the streamer goes on to open
  // an editor.
  await page.keyboard.press('Escape');
  await screen.press('Add gift event');
  await screen.sees('New gift event');
  answer();
  const tab = () => page.$eval('header nav [aria-current]', ({ textContent }) => textContent);
  await until('the smaller library', async () => (await tab()) === 'Library');
  // The tab has changed to the library, but the open editor must not vanish under the streamer's
  // hands. It goes with the Escape below.
  expect(await screen.text()).toContain('New gift event');
  await page.keyboard.press('Escape');
  await screen.sees('Add to your library');
});

test('a page without its data says so and recovers; its paused gifts are told once', async () => {
  const { screen, control } = await liveDesk();
  const lift = control.fault('GET /api/games/*/commands', { code: 'FORBIDDEN', status: 403 });
  await screen.press('Edit gift events');
  await screen.sees('Try again');
  // Lifted before the press, so "Try again" has to ask anew and can't repeat the old error.
  lift();
  await screen.press('Try again');
  await screen.sees('1 gift paused in Skyward Isles');
  await screen.press('Got it');
  // Reloading before this request has gone out could cut it off, and the notice would then be
  // shown a second time.
  await until('the acknowledgement', () =>
    control.requests.some(({ path }) => path === '/api/me/gift-notices/ack'),
  );
  await screen.page.reload();
  await openGame(screen, 'Skyward Isles');
  await screen.sees('Gift events');
  expect(await screen.text()).not.toContain('gift paused');
});
