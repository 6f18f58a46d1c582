import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { releaseFiles } from '#main/engines/bo3/testing/release.ts';
import { filesBelow } from '#node/testing/temporary-folder.ts';
import { GAME, openBlackOpsDesk, THEIRS } from '../harness/black-ops-3-desk.ts';
import { until } from '../harness/windows-app.ts';

const GIVE_POINTS = 'call-of-duty-black-ops-3-zombies.give_points';

test('the mod is installed, gets events in order, is updated and removed', async () => {
  const desk = await openBlackOpsDesk();
  const { check, install, deliveries, active, game } = desk;
  expect(await check()).toMatchObject({ data: { installPath: game, hasMod: false } });
  expect(await install()).toMatchObject({ ok: true });
  expect(await check()).toMatchObject({ data: { hasMod: true, modVersion: '1.4.12' } });
  // The game runs, but without the argument that loads the mod, so a launch has to be refused
  // although the files are installed.
  await desk.startSilently('BlackOps3.exe');
  expect(await desk.launch()).toMatchObject({ code: 'GAME_WITHOUT_MOD' });
  await desk.startSilently('BlackOps3.exe +set fs_game kelvori');
  expect(await desk.launch()).toMatchObject({ ok: true });
  expect(await desk.health()).toMatchObject({ data: { modVersion: '1.4.12', serverRunning: true } });
  expect(await install()).toMatchObject({ code: 'GAME_RUNNING' });

  // The amounts 100 to 2000 are all different, so they show both the order and any loss or
  // repetition.
  const amounts = Array.from({ length: 20 }, (_, index) => (index + 1) * 100);
  expect((await desk.givePoints(...amounts)).every(({ ok }) => ok)).toBe(true);
  // Twenty events have to arrive in fewer than twenty batches, so at least two of them travel
  // together.
  const batches = await deliveries();
  // How many travel together depends on how fast this machine is.
  expect(batches.length).toBeLessThan(amounts.length);
  const events = batches.flatMap((batch) => batch.events.map((event) => event.split('|')));
  expect(events.map(([, , , amount]) => Number(amount))).toEqual(amounts);

  await desk.restart();
  await desk.givePoints(100);
  // The first field of an event is its number. It has to go on rising after a restart, so that a
  // new event is not taken for an old one.
  const [last] = (await deliveries()).at(-1)?.events ?? [];
  expect(Number(last?.split('|')[0])).toBeGreaterThan(Number(events.at(-1)?.[0]));

  // An install is refused while the game runs, as seen above, so the game is closed before the
  // update.
  await desk.closeGame();
  await desk.release('1.5');
  expect(await install()).toMatchObject({ ok: true });
  expect(await filesBelow(active)).toEqual(releaseFiles('1.5'));
  expect(await desk.uninstall()).toMatchObject({ ok: true, data: { failed: [] } });
  // This log is not removed with the mod, so the test deletes it before comparing the folder with
  // its first state.
  await rm(join(game, 'console_mp.log'));
  expect(await filesBelow(game)).toEqual(THEIRS);
});

test('gifts reach the game where Steam has moved it, but not one that runs as administrator', async () => {
  const desk = await openBlackOpsDesk();
  await desk.release('1.0');
  await desk.install();
  await desk.startAsAdministrator();
  // The trouble shows only after a while, so the health is asked for repeatedly, for up to 20
  // seconds.
  await expect
    .poll(desk.health, { timeout: 20_000 })
    .toMatchObject({ data: { trouble: 'as-administrator' } });
  await desk.closeGame();

  const folder = await desk.moveGame();
  // No page has looked for the game since.
  expect(await desk.goLive()).toMatchObject({ ok: true });
  expect(await desk.givePoints(700)).toMatchObject([{ ok: true }]);
  // Read from the new folder, which proves that the event did not go to the old place.
  const { 'mods/kelvori/kvr_event.cfg': events } = await filesBelow(folder);
  expect(events).toContain('|give_points|streamer|700|');
  expect(await desk.launch()).toMatchObject({ ok: true });
  expect(await desk.health()).toMatchObject({ data: { serverRunning: true } });
});

test('events wait for a game in the background until the stream ends', async () => {
  const { control, deliveries, moveWindow, ...desk } = await openBlackOpsDesk();
  await desk.release('1.0');
  await desk.install();
  // Copies the rose's mapping to this game with the command for points, so that a rose during the
  // live leads to an event here.
  control.edit(SEEDED_LOGIN.email, ({ mappings }) => {
    const rose = mappings.find(({ trigger, giftId }) => trigger === 'gift' && giftId === 'tiktok-rose');
    if (rose)
      mappings.push({ ...rose, id: 'points', gameId: GAME, commandId: GIVE_POINTS, commandParams: null });
  });
  await moveWindow('behind');
  expect(await desk.goLive()).toMatchObject({ ok: true });
  control.relay.gift('Rose', { count: 3 });
  // More than one delivery shows that an event the game did not take is offered again.
  await until('two attempts', async () => (await deliveries()).length > 1);
  await desk.endLive();
  await moveWindow('in front');

  expect(await desk.givePoints(700)).toMatchObject([{ ok: true }]);
  // The three roses were offered but not taken before the live ended. Once the window is in front,
  // only the 700 points may be taken; a leftover rose would add a batch or an event.
  const taken = (await deliveries()).filter((delivery) => delivery.taken);
  expect(taken.map(({ events }) => events)).toEqual([
    [expect.stringMatching(/\|give_points\|streamer\|700\|/)],
  ]);
});
